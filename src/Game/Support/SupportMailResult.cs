namespace Lexora.Services;

/// <summary>How far a mail to support has come.</summary>
public enum SupportMailResult
{
    /// <summary>No program has taken it.</summary>
    NotOpened,

    Opened,

    /// <summary>The trace of the level lies in a folder that has opened too: the player can attach it.</summary>
    OpenedWithLogFolder,
}
