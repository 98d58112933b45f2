namespace Lexora.Configs;

/// <summary>The app at the push service.</summary>
public sealed class OneSignalCredentials
{
    [Unused]
    public string AppId = "";
}
