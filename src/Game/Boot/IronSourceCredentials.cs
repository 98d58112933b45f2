namespace Lexora.Configs;

/// <summary>The app at the ad-quality service.</summary>
public sealed class IronSourceCredentials
{
    public string AppId = "";
}
