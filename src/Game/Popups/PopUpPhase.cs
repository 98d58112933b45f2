namespace OrreryGames.PopUps;

/// <summary>Phase of a popup from opening to closing.</summary>
internal enum PopUpPhase
{
    /// <summary>The opening animation is playing.</summary>
    Opening,
    Open,

    /// <summary>The closing animation is playing, and the game still waits for it.</summary>
    Closing,

    /// <summary>The popup is still visible, but the game has already continued.</summary>
    Dismissed,
    Closed,
}
