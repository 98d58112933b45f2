namespace Lexora.Mediation.Tests;

/// <summary>
/// A fake ad screen with a simulated player. <see cref="WatchesToEnd"/> selects whether they watch ads to the end or
/// close them early.
/// </summary>
internal sealed class Viewer : IAdScreen
{
    public bool WatchesToEnd { get; set; } = true;

    /// <summary>Whether an ad or something else covers the screen, so that no other ad can open.</summary>
    public bool IsCovered { get; set; }

    public string? Banner { get; private set; }

    public int Watched { get; private set; }

    public bool Open(HouseAd ad, bool isRewarded, IAdShowListener show)
    {
        if (IsCovered)
        {
            return false;
        }

        Watch(isRewarded, show).Forget();
        return true;
    }

    public void ShowBanner(HouseAd ad, BannerPosition position) => Banner = ad.Id;

    public void HideBanner() => Banner = null;

    private async Task Watch(bool isRewarded, IAdShowListener show)
    {
        IsCovered = true;
        await Frame.Next();
        show.Displayed();
        await Frame.Delay(5, Time.Real);
        if (isRewarded && WatchesToEnd)
        {
            Watched++;
            show.RewardEarned();
        }

        await Frame.Delay(1, Time.Real);
        IsCovered = false;
        show.Closed();
    }
}
