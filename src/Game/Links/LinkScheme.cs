using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Lexora.DeepLink;

/// <summary>The beginning of the game's links, by which desktops know the game as well.</summary>
public static class LinkScheme
{
    public const string Name = "com.orrerygames.lexora";

    private const string Place = $@"HKEY_CURRENT_USER\Software\Classes\{Name}";

    /// <summary>
    /// Tells Windows which program opens the links, for this user alone: at the first start, and again when the program has moved. On other
    /// systems a file beside the program does that.
    /// </summary>
    [SupportedOSPlatform("windows")]
    public static void Register()
    {
        var command = string.Join(' ', Desktop.LaunchCommand.Append("%1").Select(static word => $"\"{word}\""));
        try
        {
            if (Registry.GetValue($@"{Place}\shell\open\command", "", null) as string != command)
            {
                Registry.SetValue(Place, "", "URL:Lexora");
                Registry.SetValue(Place, "URL Protocol", "");
                Registry.SetValue($@"{Place}\shell\open\command", "", command);
            }
        }
        catch (Exception exception)
            when (exception is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            Log.Warning($"[LinkScheme] Links won't open the game: {exception.Message}");
        }
    }
}
