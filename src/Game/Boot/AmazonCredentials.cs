namespace Lexora.Configs;

/// <summary>The app and the slots at the mediation's bidding partner.</summary>
public sealed class AmazonCredentials
{
    public string AppId = "";
    public string BannerAdId = "";
    public string InterstitialAdId = "";
    public string RewardedAdId = "";
}
