namespace Lexora.Configs;

/// <summary>App ID and ad slots of the mediation's bidding partner.</summary>
public sealed class AmazonCredentials
{
    public string AppId = "";
    public string BannerAdId = "";
    public string InterstitialAdId = "";
    public string RewardedAdId = "";
}
