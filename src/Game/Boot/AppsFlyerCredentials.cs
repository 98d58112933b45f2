namespace Lexora.Configs;

/// <summary>Credentials of the attribution service.</summary>
public sealed class AppsFlyerCredentials
{
    public string devKey = "";
    public string appId = "";
}
