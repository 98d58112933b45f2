/*
 * Imitates a pool of loaded ads that compete by revenue. Initialize fills one list for each
 * format, and until it has run, nothing is ready and the Show methods return false. Showing an ad
 * picks the best unit, displays the placeholder of FakeAdsController, raises the events of the
 * parent service and then gives that unit a new random revenue.
 */
namespace OrreryGames.Halcyra;

/// <summary>Simulated ad pool whose ad units are always ready and have random revenues.</summary>
public sealed class FakeAdPoolProvider(HalcyraBase parent, AdUnitsSettings adUnitsSettings, AdsSettings settings)
{
    private readonly List<FakeLoop> _inter = [];
    private readonly List<FakeLoop> _reward = [];
    private bool _useInterAsReward;

    public void Initialize()
    {
        // Copied here, so a changed setting has no effect until Initialize runs again.
        _useInterAsReward = settings.FlexibleAd;
        Fill(_inter, adUnitsSettings.GetInterstitialAdUnits());
        Fill(_reward, adUnitsSettings.GetRewardedAdUnits());
        Log.Info(
            $"[FakeAdPool] Initialized. Inter={_inter.Count} Reward={_reward.Count} UseInterAsReward={_useInterAsReward}"
        );
    }

    public bool IsInterstitialReady() => _inter.Count > 0;

    public bool IsRewardedReady() => Rewarded.Any();

    public bool ShowInterstitial(string placement) => Show(_inter, "Interstitial", placement, static info =>
        {
            FakeAdsController.Instance.ShowInterstitial();
            info.Parent.InterstitialAdDisplayedEvent?.Invoke(info.Info);
            info.Parent.InterstitialAdClosedEvent?.Invoke();
        });

    public bool ShowRewarded(string placement) => Show(Rewarded, "Rewarded", placement, static info =>
        {
            FakeAdsController.Instance.ShowRewardedVideo();
            info.Parent.RewardedAdDisplayedEvent?.Invoke(info.Info);
            info.Parent.RewardedAdClosedEvent?.Invoke(true);
        });

    /// <summary>Returns the ad unit with the highest revenue. In a tie, the first one in the settings.</summary>
    public static FakeLoop? ChooseBest(IEnumerable<FakeLoop> loops) =>
        loops
            .OrderByDescending(static loop => Math.Round(loop.Revenue, 9))
            .ThenBy(static loop => loop.Index)
            .FirstOrDefault();

    /// <summary>
    /// Rewarded units come first. If a rewarded unit and an interstitial tie in both revenue and
    /// index, the stable sort in ChooseBest therefore prefers the rewarded one.
    /// </summary>
    private IEnumerable<FakeLoop> Rewarded => _useInterAsReward ? _reward.Concat(_inter) : _reward;

    private static void Fill(List<FakeLoop> loops, List<string> adUnits)
    {
        // Makes repeated initialization replace the units instead of adding them twice.
        loops.Clear();
        // Units are numbered before empty IDs are dropped, so an index remains the position in the
        // settings: a, empty, c gives indexes 0 and 2.
        loops.AddRange(
            adUnits
                .Index()
                .Where(static unit => !string.IsNullOrEmpty(unit.Item))
                .Select(static unit => new FakeLoop(unit.Item, unit.Index))
        );
    }

    private bool Show(
        IEnumerable<FakeLoop> loops,
        string kind,
        string placement,
        Action<(HalcyraBase Parent, HalcyraAdInfo Info)> show
    )
    {
        if (ChooseBest(loops) is not { } best)
        {
            return false;
        }

        Log.Info(
            string.Create(CultureInfo.InvariantCulture, $"[FakeAdPool] Show {kind} {best.Id} rev={best.Revenue:F4}")
        );
        // The event carries the revenue that won the choice, so the new value must be drawn only
        // afterwards.
        show((parent, new() { Placement = placement, Revenue = best.Revenue }));
        best.SimulateReady();
        return true;
    }

    public sealed class FakeLoop
    {
        public FakeLoop(string id, int index)
        {
            Id = id;
            Index = index;
            SimulateReady();
        }

        public string Id { get; }

        public int Index { get; }

        public double Revenue { get; set; }

        /// <summary>
        /// The upper bound of Next is exclusive, so the revenue is between 0.001 and 0.099. With so
        /// few values, ties are common.
        /// </summary>
        public void SimulateReady() => Revenue = Random.Shared.Next(1, 100) / 1000.0;
    }
}
