namespace Lexora.Configs;

/// <summary>App ID and ad slots for the bidding partner of the ad mediation.</summary>
public sealed class AmazonCredentials
{
    public string AppId = "";
    public string BannerAdId = "";
    public string InterstitialAdId = "";
    public string RewardedAdId = "";
}
