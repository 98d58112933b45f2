namespace Lexora.Configs;

/// <summary>The key and the app at the attribution service.</summary>
public sealed class AppsFlyerCredentials
{
    public string devKey = "";
    public string appId = "";
}
