using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Lexora.DeepLink;

/// <summary>The URI scheme of the game's links, which is also the game's application ID on Linux desktops.</summary>
public static class LinkScheme
{
    public const string Name = "com.orrerygames.lexora";

    private const string RegistryKey = $@"HKEY_CURRENT_USER\Software\Classes\{Name}";

    /// <summary>
    /// Registers the game as the handler of its links for the current Windows user. Updates the entry if the program
    /// has been moved. On Linux and macOS, files that are shipped with the game register it.
    /// </summary>
    [SupportedOSPlatform("windows")]
    public static void Register()
    {
        var command = string.Join(' ', Desktop.LaunchCommand.Append("%1").Select(static word => $"\"{word}\""));
        try
        {
            if (Registry.GetValue($@"{RegistryKey}\shell\open\command", "", null) as string != command)
            {
                Registry.SetValue(RegistryKey, "", "URL:Lexora");
                Registry.SetValue(RegistryKey, "URL Protocol", "");
                Registry.SetValue($@"{RegistryKey}\shell\open\command", "", command);
            }
        }
        catch (Exception exception)
            when (exception is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            Log.Warning($"[LinkScheme] Failed to register the game's links: {exception.Message}");
        }
    }
}
