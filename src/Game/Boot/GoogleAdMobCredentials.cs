namespace Lexora.Configs;

/// <summary>The app at the ad network.</summary>
public sealed class GoogleAdMobCredentials
{
    public string AppId = "";
}
