namespace Lexora.Configs;

/// <summary>The app at the push service.</summary>
public sealed class OneSignalCredentials
{
    /// <summary>Nobody reads it.</summary>
    public string AppId = "";
}
