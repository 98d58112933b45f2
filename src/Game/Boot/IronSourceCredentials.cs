namespace Lexora.Configs;

/// <summary>App ID of the ad-quality service.</summary>
public sealed class IronSourceCredentials
{
    public string AppId = "";
}
