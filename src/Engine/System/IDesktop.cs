namespace Lexora.Engine;

/// <summary>What the game asks of the system around it.</summary>
public interface IDesktop
{
    void CopyText(string text);

    /// <summary>Opens a page or a mail in the player's own program; false when that failed.</summary>
    bool Open(Uri address);

    /// <summary>
    /// Opens a mail in the player's own program, with files attached; false when no program has taken it, or where none can be
    /// handed files.
    /// </summary>
    Task<bool> OpenMail(Uri mail, IReadOnlyList<string> attachments) =>
        Task.FromResult(attachments.Count == 0 && Open(mail));

    /// <summary>Shows the game's window again, in front of all others.</summary>
    /// <param name="right">What the desktop gave out for that when the player asked for the game.</param>
    void BringToFront(string right = "") { }

    /// <summary>Ends the game as if the player had closed its window.</summary>
    void Quit();
}

/// <summary>The one way to the desktop.</summary>
public static class Desktop
{
    private static readonly string[] AllowedSchemes = [Uri.UriSchemeHttp, Uri.UriSchemeHttps, Uri.UriSchemeMailto];

    public static IDesktop Current { get; set; } = new SystemDesktop();

    /// <summary>Only the program itself chooses those of the system: no game that a test plays disturbs anybody.</summary>
    public static INotifications Notifications { get; set; } = new NoNotifications();

    /// <summary>The same holds for it.</summary>
    public static IAlarm Alarm { get; set; } = new NoAlarm();

    /// <summary>The words that start the program. Without one of its own, the game is the first word that the runtime was given.</summary>
    public static IReadOnlyList<string> LaunchCommand =>
        Path.GetFileNameWithoutExtension(Environment.ProcessPath) != "dotnet"
            ? [Environment.ProcessPath!]
            : [Environment.ProcessPath!, Path.GetFullPath(Environment.GetCommandLineArgs()[0])];

    public static void CopyText(string text) => Current.CopyText(text);

    public static void Quit() => Current.Quit();

    /// <summary>Whether the game has ended only to begin anew. The program sees to it when it has let go of everything.</summary>
    public static bool IsRestarting { get; private set; }

    /// <summary>Ends the game and starts it again.</summary>
    public static void Restart()
    {
        IsRestarting = true;
        Quit();
    }

    /// <summary>Opens a web or mail address; anything else is refused, since addresses also come from downloaded texts.</summary>
    public static bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && AllowedSchemes.Contains(uri.Scheme))
        {
            return Current.Open(uri);
        }

        Log.Warning("[Desktop] An address that is neither http, https nor mailto was not opened.");
        return false;
    }

    /// <summary>Opens a mail address that may already hold a subject and a text.</summary>
    public static Task<bool> OpenMail(string address, params IReadOnlyList<string> attachments) =>
        Uri.TryCreate(address, UriKind.Absolute, out var mail) && mail.Scheme == Uri.UriSchemeMailto
            ? Current.OpenMail(mail, attachments)
            : Task.FromResult(false);

    /// <summary>Shows one of the game's own folders to the player.</summary>
    public static bool OpenFolder(string path) =>
        Directory.Exists(path) && Current.Open(new Uri(Path.GetFullPath(path)));
}
