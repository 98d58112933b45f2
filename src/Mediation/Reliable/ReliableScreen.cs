namespace Lexora.Mediation;

/// <summary>
/// Passes ads from an ad network to the screen. Rejects full-screen ads that weren't requested or have timed out.
/// </summary>
public sealed class ReliableScreen(IAdScreen screen) : IAdScreen
{
    private Opening? expected;

    public bool Open(HouseAd ad, bool isRewarded, IAdShowListener show)
    {
        if (expected is not { } opening)
        {
            return false;
        }

        expected = null;
        opening.Network = show;
        if (!SafeCall.GetOrDefault(() => screen.Open(ad, isRewarded, opening), false, "The screen"))
        {
            return false;
        }

        opening.Opened.TrySetResult();
        return true;
    }

    public void ShowBanner(HouseAd ad, BannerPosition position) => screen.ShowBanner(ad, position);

    public void HideBanner() => screen.HideBanner();

    /// <summary>Allows the ad network to show one full-screen ad.</summary>
    internal Opening AllowOpening() => expected = new();

    internal void CancelOpening(Opening opening) => expected = expected == opening ? null : expected;

    /// <summary>
    /// A full-screen ad that the network may show now. Records the events of the ad and forwards them to the network.
    /// </summary>
    internal sealed class Opening : IAdShowListener
    {
        public TaskCompletionSource Opened { get; } = new();

        public TaskCompletionSource Dismissed { get; } = new();

        public bool IsRewardEarned { get; private set; }

        public IAdShowListener? Network { get; set; }

        public void Displayed() => Notify(static network => network.Displayed());

        public void Clicked() => Notify(static network => network.Clicked());

        public void RewardEarned()
        {
            IsRewardEarned = true;
            Notify(static network => network.RewardEarned());
        }

        public void Closed()
        {
            Dismissed.TrySetResult();
            Notify(static network => network.Closed());
        }

        private void Notify(Action<IAdShowListener> notify) =>
            SafeCall.Try(() => notify(Network!), "An event of the screen");
    }
}
