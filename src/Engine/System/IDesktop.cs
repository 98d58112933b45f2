namespace Lexora.Engine;

/// <summary>What the game asks of the system around it.</summary>
public interface IDesktop
{
    void CopyText(string text);

    /// <summary>Opens a page or a mail in the player's own program; false when that failed.</summary>
    bool Open(Uri address);

    /// <summary>Ends the game as if the player had closed its window.</summary>
    void Quit();
}

/// <summary>The one way to the desktop.</summary>
public static class Desktop
{
    private static readonly string[] OpenedSchemes = [Uri.UriSchemeHttp, Uri.UriSchemeHttps, Uri.UriSchemeMailto];

    public static IDesktop Current { get; set; } = new SystemDesktop();

    public static void CopyText(string text) => Current.CopyText(text);

    public static void Quit() => Current.Quit();

    /// <summary>Opens a web or mail address; anything else is refused, since addresses also come from downloaded texts.</summary>
    public static bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && OpenedSchemes.Contains(uri.Scheme))
        {
            return Current.Open(uri);
        }

        Log.Warning("[Desktop] An address that is neither http, https nor mailto was not opened.");
        return false;
    }
}
