namespace Lexora.Mediation;

/// <summary>Draws the adverts. The program that shows them hands it to the network.</summary>
public interface IAdScreen
{
    /// <summary>Covers everything with an advert until the player closes it.</summary>
    /// <param name="show">Is told what happens, never inside this call.</param>
    /// <returns>Whether it opens; false while nothing may cover the screen.</returns>
    bool Open(HouseAd ad, bool isRewarded, IAdShowListener show);

    /// <summary>Lays a banner over the screen, in place of one that is there.</summary>
    void ShowBanner(HouseAd ad, BannerPosition position);

    void HideBanner();
}

/// <summary>An advert that fills the screen hears from the screen what happens to it, in this order.</summary>
public interface IAdShowListener
{
    void Displayed();

    void Clicked();

    /// <summary>The player has watched long enough for the reward, and has been told so.</summary>
    void RewardEarned();

    void Closed();
}

/// <summary>An advert of the house. The screen has its words, in the player's language, under its id.</summary>
/// <param name="Id">Its creative id too.</param>
/// <param name="Emoji">One, or several with spaces between.</param>
public sealed record HouseAd(string Id, string Emoji);
