namespace Lexora.Services;

/// <summary>Result of opening an email to support.</summary>
public enum SupportMailResult
{
    /// <summary>No mail client could be opened.</summary>
    NotOpened,

    Opened,

    /// <summary>
    /// The email has opened without the log. The folder that contains it has opened as well, so that the player can
    /// attach it.
    /// </summary>
    OpenedWithLogFolder,
}
