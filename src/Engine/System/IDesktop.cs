namespace Lexora.Engine;

/// <summary>Services of the operating system's desktop.</summary>
public interface IDesktop
{
    void CopyText(string text);

    /// <summary>Opens a web page or an email in the player's default program. Returns false on failure.</summary>
    bool Open(Uri address);

    /// <summary>
    /// Opens an email with attachments in the player's email program. Returns false if no program accepted it, or if
    /// attachments aren't supported.
    /// </summary>
    Task<bool> OpenMail(Uri mail, IReadOnlyList<string> attachments) =>
        Task.FromResult(attachments.Count == 0 && Open(mail));

    /// <summary>Shows the game's window in front of all others.</summary>
    /// <param name="activationToken">
    /// A token from the desktop that allows the window to come to the front, because the player requested it.
    /// </param>
    void BringToFront(string activationToken = "") { }

    /// <summary>Closes the game as if the player had closed its window.</summary>
    void Quit();
}

/// <summary>Access to the desktop.</summary>
public static class Desktop
{
    private static readonly string[] AllowedSchemes = [Uri.UriSchemeHttp, Uri.UriSchemeHttps, Uri.UriSchemeMailto];

    public static IDesktop Current { get; set; } = new SystemDesktop();

    /// <summary>
    /// The desktop's notifications. Only the program itself sets the real implementation, so that tests never show any.
    /// </summary>
    public static INotifications Notifications { get; set; } = new NoNotifications();

    /// <summary>
    /// The desktop's alarm. Only the program itself sets the real implementation, so that tests never set it.
    /// </summary>
    public static IAlarm Alarm { get; set; } = new NoAlarm();

    /// <summary>
    /// The command line that starts the program. If it runs on the shared runtime, the game's path is the runtime's
    /// first argument.
    /// </summary>
    public static IReadOnlyList<string> LaunchCommand =>
        Path.GetFileNameWithoutExtension(Environment.ProcessPath) != "dotnet"
            ? [Environment.ProcessPath!]
            : [Environment.ProcessPath!, Path.GetFullPath(Environment.GetCommandLineArgs()[0])];

    public static void CopyText(string text) => Current.CopyText(text);

    public static void Quit() => Current.Quit();

    /// <summary>
    /// Whether the game was closed in order to restart. The program starts again once it has released all resources.
    /// </summary>
    public static bool IsRestarting { get; private set; }

    /// <summary>Ends the game and starts it again.</summary>
    public static void Restart()
    {
        IsRestarting = true;
        Quit();
    }

    /// <summary>
    /// Opens a web or email address. Other kinds of addresses are refused, because addresses also come from downloaded
    /// texts.
    /// </summary>
    public static bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && AllowedSchemes.Contains(uri.Scheme))
        {
            return Current.Open(uri);
        }

        Log.Warning("[Desktop] An address that is neither http, https nor mailto was not opened.");
        return false;
    }

    /// <summary>Opens an email draft from a mailto link, which can contain a subject and a text.</summary>
    public static Task<bool> OpenMail(string address, params IReadOnlyList<string> attachments) =>
        Uri.TryCreate(address, UriKind.Absolute, out var mail) && mail.Scheme == Uri.UriSchemeMailto
            ? Current.OpenMail(mail, attachments)
            : Task.FromResult(false);

    /// <summary>Shows one of the game's folders to the player.</summary>
    public static bool OpenFolder(string path) =>
        Directory.Exists(path) && Current.Open(new Uri(Path.GetFullPath(path)));
}
