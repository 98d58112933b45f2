namespace Lexora.Configs;

/// <summary>App key and ad units of the ad mediation.</summary>
public sealed class ApplovinCredentials
{
    public string AppId = "";
    public string InterstitialAdId = "";
    public string RewardedAdId = "";
    public string BannerAdId = "";
}
