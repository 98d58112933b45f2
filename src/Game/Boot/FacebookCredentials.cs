namespace Lexora.Configs;

/// <summary>The app at the social service.</summary>
public sealed class FacebookCredentials
{
    /// <summary>Nobody reads it.</summary>
    public string AppId = "";

    /// <summary>Nobody reads it.</summary>
    public string ClientToken = "";
}
