namespace Lexora.Configs;

/// <summary>The app at the social service.</summary>
public sealed class FacebookCredentials
{
    public string AppId = "";
    public string ClientToken = "";
}
