namespace Lexora.Configs;

/// <summary>App credentials of the social network.</summary>
public sealed class FacebookCredentials
{
    [Unused]
    public string AppId = "";

    [Unused]
    public string ClientToken = "";
}
