namespace Lexora.Configs;

/// <summary>The key and the ad units of the ad mediation.</summary>
public sealed class ApplovinCredentials
{
    public string AppId = "";
    public string InterstitialAdId = "";
    public string RewardedAdId = "";
    public string BannerAdId = "";
}
