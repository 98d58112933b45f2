namespace Lexora.Services;

/// <summary>Result of opening an email to support.</summary>
public enum SupportMailResult
{
    /// <summary>The email couldn't be opened, because there is no mail client or the address is invalid.</summary>
    NotOpened,

    Opened,

    /// <summary>
    /// The email has opened without the log. The folder that contains it has opened as well, so that the player can
    /// attach it.
    /// </summary>
    OpenedWithLogFolder,
}
