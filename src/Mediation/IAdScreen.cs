namespace Lexora.Mediation;

/// <summary>Shows ads to the player. The game implements this interface for the ad network.</summary>
public interface IAdScreen
{
    /// <summary>Covers the screen with an ad until the player closes it.</summary>
    /// <param name="show">Notified of the ad's events, but never before this method has returned.</param>
    /// <returns>False if the ad can't be shown now, for example because another one is open.</returns>
    bool Open(HouseAd ad, bool isRewarded, IAdShowListener show);

    /// <summary>Shows a banner on top of the game, replacing the current one.</summary>
    void ShowBanner(HouseAd ad, BannerPosition position);

    void HideBanner();
}

/// <summary>Receives the events of a full-screen ad. The methods are in the order in which the events occur.</summary>
public interface IAdShowListener
{
    void Displayed();

    void Clicked();

    /// <summary>Called when the player has earned the reward and the ad has shown this to them.</summary>
    void RewardEarned();

    void Closed();
}

/// <summary>A house ad, which is part of the game instead of coming from an advertiser.</summary>
/// <param name="Id">Text key of the ad, and the ID of its creative.</param>
/// <param name="Emoji">One or more emoji, separated by spaces.</param>
public sealed record HouseAd(string Id, string Emoji);
