namespace Lexora.Mediation;

/// <summary>Stands between a network and the screen: it opens only for an advert that is still waited for, and knows what became of it.</summary>
public sealed class ReliableScreen(IAdScreen screen) : IAdScreen
{
    private Opening? expected;

    public bool Open(HouseAd advert, bool isRewarded, IAdShow show)
    {
        if (expected is not { } opening)
        {
            return false;
        }

        expected = null;
        opening.Network = show;
        if (!Guard.Ask(() => screen.Open(advert, isRewarded, opening), false, "The screen"))
        {
            return false;
        }

        opening.Opened.TrySetResult();
        return true;
    }

    public void ShowBanner(HouseAd advert, BannerPosition position) => screen.ShowBanner(advert, position);

    public void HideBanner() => screen.HideBanner();

    /// <summary>From now on the screen may open once.</summary>
    internal Opening Expect() => expected = new();

    internal void GiveUp(Opening opening) => expected = expected == opening ? null : expected;

    /// <summary>What the screen tells of one advert.</summary>
    internal sealed class Opening : IAdShow
    {
        public TaskCompletionSource Opened { get; } = new();

        public TaskCompletionSource Gone { get; } = new();

        public bool IsRewardEarned { get; private set; }

        public IAdShow? Network { get; set; }

        public void Displayed() => Tell(static network => network.Displayed());

        public void Clicked() => Tell(static network => network.Clicked());

        public void RewardEarned()
        {
            IsRewardEarned = true;
            Tell(static network => network.RewardEarned());
        }

        public void Closed()
        {
            Gone.TrySetResult();
            Tell(static network => network.Closed());
        }

        private void Tell(Action<IAdShow> tell) => Guard.Try(() => tell(Network!), "A word from the screen");
    }
}
