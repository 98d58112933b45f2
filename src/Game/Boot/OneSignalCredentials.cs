namespace Lexora.Configs;

/// <summary>App ID of the push service.</summary>
public sealed class OneSignalCredentials
{
    [Unused]
    public string AppId = "";
}
