namespace OrreryGames.PopUps;

/// <summary>How far a popup has come in its present showing.</summary>
internal enum PopUpPhase
{
    /// <summary>The clip that shows it is still to end.</summary>
    Opening,
    Open,

    /// <summary>It has had its answer, and the game still waits for it.</summary>
    Closing,

    /// <summary>It can still be seen, but the game goes on already.</summary>
    Dismissed,
    Closed,
}
