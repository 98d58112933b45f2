namespace Lexora.Configs;

/// <summary>The app at the social service.</summary>
public sealed class FacebookCredentials
{
    [Unused]
    public string AppId = "";

    [Unused]
    public string ClientToken = "";
}
