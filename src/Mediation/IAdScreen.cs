namespace Lexora.Mediation;

/// <summary>Draws ads. The program provides it to the ad network.</summary>
public interface IAdScreen
{
    /// <summary>Covers the screen with an ad until the player closes it.</summary>
    /// <param name="show">Notified of the ad's events, but never within this call.</param>
    /// <returns>False if nothing may cover the screen at the moment.</returns>
    bool Open(HouseAd ad, bool isRewarded, IAdShowListener show);

    /// <summary>Shows a banner above the screen, replacing the current one.</summary>
    void ShowBanner(HouseAd ad, BannerPosition position);

    void HideBanner();
}

/// <summary>Receives the events of a full-screen ad, in this order.</summary>
public interface IAdShowListener
{
    void Displayed();

    void Clicked();

    /// <summary>The player has watched long enough for the reward, and the ad has told them so.</summary>
    void RewardEarned();

    void Closed();
}

/// <summary>
/// A house ad, which promotes something made up. The screen finds its text in the player's language by the ID.
/// </summary>
/// <param name="Id">Also the ID of the creative.</param>
/// <param name="Emoji">One or more emoji, separated by spaces.</param>
public sealed record HouseAd(string Id, string Emoji);
