namespace Lexora.Mediation.Tests;

/// <summary>A screen whose player watches every advert to its end, or not.</summary>
internal sealed class Viewer : IAdScreen
{
    public bool IsPatient { get; set; } = true;

    /// <summary>Whether something else covers the screen.</summary>
    public bool IsTaken { get; set; }

    public string? Banner { get; private set; }

    public int Watched { get; private set; }

    public bool Open(HouseAd ad, bool isRewarded, IAdShowListener show)
    {
        if (IsTaken)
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
        IsTaken = true;
        await Frame.Next();
        show.Displayed();
        await Frame.Delay(5, Time.Real);
        if (isRewarded && IsPatient)
        {
            Watched++;
            show.RewardEarned();
        }

        await Frame.Delay(1, Time.Real);
        IsTaken = false;
        show.Closed();
    }
}
