namespace Lexora.Configs;

/// <summary>App ID of the ad network.</summary>
public sealed class GoogleAdMobCredentials
{
    public string AppId = "";
}
