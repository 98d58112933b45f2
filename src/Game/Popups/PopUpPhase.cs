namespace OrreryGames.PopUps;

/// <summary>Phase of a popup from opening to closing.</summary>
internal enum PopUpPhase
{
    /// <summary>The opening animation is playing.</summary>
    Opening,
    Open,

    /// <summary>The player has answered, but the game still waits for the closing animation.</summary>
    Closing,

    /// <summary>The popup is still visible, but the game has already continued.</summary>
    Dismissed,
    Closed,
}
