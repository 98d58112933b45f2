/*
 * Runs two pools of ad unit loops, interstitial and rewarded, each with its own semaphore of load
 * slots. Initialize must run first: it drops the previous loops, fills both lists from the
 * settings and lets WarmUp start them. Counts and show requests read each loop's current IsReady,
 * and a show request tries the ready loops from the highest revenue down until one accepts. With
 * the flexible setting on, interstitial loops also serve rewarded requests. Dispose empties both
 * pools, so nothing is ready until the next Initialize.
 */
using Lexora.Mediation;
using static OrreryGames.Halcyra.Pool.AdUnitLoop;

namespace OrreryGames.Halcyra.Pool;

/// <summary>Keeps an ad loaded for each ad unit, and shows the one with the highest revenue.</summary>
public sealed class AdPoolProvider(
    AppLovinHalcyra parent,
    AdUnitCollection adUnitCollection,
    AdUnitsSettings adUnitsSettings,
    AdsSettings settings
) : IDisposable
{
    private const string BeforePermission = "Ad Units before giving permission to load";

    private readonly List<AdUnitLoop> _interLoops = [];
    private readonly List<AdUnitLoop> _rewardLoops = [];
    /// <summary>
    /// Null before Initialize and after Dispose. Its token goes to the warm-ups and to each loop,
    /// so one Cancel reaches them all.
    /// </summary>
    private CancellationTokenSource? _cts;
    private SemaphoreSlim _interLoadSlots = new(1);
    private SemaphoreSlim _rewardLoadSlots = new(1);

    /// <summary>Whether interstitials can replace rewarded ads.</summary>
    private bool _useInterAsReward;

    /// <summary>
    /// Creates the loading loops and starts them after the configured delay. Disposes any previous loops.
    /// </summary>
    public void Initialize()
    {
        // Must come first, because Fill appends to the lists: without it, a second call would
        // leave the old loops in the pools next to the new ones.
        Dispose();
        _cts = new();
        // This flag and the semaphores must be set before Fill, which hands their current values
        // to each loop it creates. A limit of 0 or less counts as 1, as a semaphore without slots
        // would let no load start.
        _useInterAsReward = settings.FlexibleAd;
        _interLoadSlots = new(Math.Max(1, settings.InterReqLimit));
        _rewardLoadSlots = new(Math.Max(1, settings.RewardReqLimit));
        Log.Info(
            $"[AdPool] Initialize: UseInterAsReward={_useInterAsReward} MaxInter={_interLoadSlots.CurrentCount} MaxReward={_rewardLoadSlots.CurrentCount}"
        );

        var amazon = parent.credentials.Amazon;
        Fill(
            AdKind.Interstitial,
            adUnitsSettings.GetInterstitialAdUnits(),
            settings.InterValidationInterval,
            Slot(PreBidFormat.Interstitial, amazon.InterstitialAdId)
        );
        Fill(
            AdKind.Rewarded,
            adUnitsSettings.GetRewardedAdUnits(),
            settings.RewardValidationInterval,
            Slot(PreBidFormat.Video, amazon.RewardedAdId, 320, 480)
        );
        WarmUp(AdKind.Interstitial, settings.BootInterLoadDelay, _cts.Token).Forget();
        WarmUp(AdKind.Rewarded, settings.BootRewardLoadDelay, _cts.Token).Forget();
    }

    public bool IsInterstitialReady() => GetReadyInterstitialCount() > 0;

    public bool IsRewardedReady() => GetReadyRewardedCount() > 0;

    public int GetReadyInterstitialCount() => _interLoops.Count(static loop => loop.IsReady);

    public int GetReadyRewardedCount() => RewardedCandidates.Count(static loop => loop.IsReady);

    /// <summary>
    /// Joins the two lists directly, so that an interstitial that can also serve as rewarded counts
    /// once. In flexible mode with 2 ready interstitials and 1 ready rewarded ad, the counts above
    /// give 2 and 3, and this one gives 3.
    /// </summary>
    public int GetTotalReadyAdUnitsCount() => _interLoops.Concat(_rewardLoops).Count(static loop => loop.IsReady);

    public void RequestWarmupInterstitialLoads() => RequestWarmup(AdKind.Interstitial);

    public void RequestWarmupRewardedLoads() => RequestWarmup(AdKind.Rewarded);

    public bool ShowInterstitial(string placement, out AdUnitLoop? selected) =>
        Show(AdKind.Interstitial, _interLoops, placement, out selected);

    public bool ShowRewarded(string placement, out AdUnitLoop? selected) =>
        Show(AdKind.Rewarded, RewardedCandidates, placement, out selected);

    /// <summary>Returns the retry delays of an ad unit in seconds.</summary>
    public int[] GetBackoffSteps(string adUnitId) => adUnitCollection.GetBackoffSteps(adUnitId);

    /// <summary>Logs the state of all ad units of one kind.</summary>
    /// <param name="includePermissionView">
    /// Whether to log for each idle ad unit if it can load now or must wait for a free slot.
    /// </param>
    public void DumpPoolState(string title, AdKind kind, bool includePermissionView)
    {
        // Each idle loop takes one from this local copy as its line is built, so with 1 free slot
        // the first of two idle loops reads ReadyToLoad and the second DelayedToLoad. The
        // semaphore itself isn't touched. The query is lazy and counts down while string.Join runs
        // through it, so enumerate it only once.
        var free = GetLoadSlots(kind).CurrentCount;
        var lines = GetLoops(kind)
            .Select(loop =>
                string.Create(CultureInfo.InvariantCulture, $"[{kind}] [{loop.AdUnitId}] State: ")
                + (
                    loop.IsReady
                        ? string.Create(
                            CultureInfo.InvariantCulture,
                            $"Ready; EstimatedRevenue: {loop.EstimatedRevenue}; RetryCount: {loop.RetryIndex};"
                        )
                    : loop.IsLoading ? "Loading;"
                    : !includePermissionView ? "Idle;"
                    : free-- > 0 ? "ReadyToLoad;"
                    : "DelayedToLoad;"
                )
            );
        Log.Info($"[AdPool] [{kind}] {title}:\nAd Units:\n{string.Join('\n', lines)}");
    }

    public void Dispose()
    {
        // Cancels before disposing the loops, so that warm-ups still waiting out their delay get
        // the signal too. A second call finds no source and empty lists, and does nothing.
        _cts?.Cancel();
        _cts = null;
        _interLoops.ForEach(static loop => loop.Dispose());
        _rewardLoops.ForEach(static loop => loop.Dispose());
        _interLoops.Clear();
        _rewardLoops.Clear();
    }

    /// <summary>
    /// Interstitials join only for counting and showing. Warm-ups and dumps go through GetLoops,
    /// which keeps the kinds apart.
    /// </summary>
    private IEnumerable<AdUnitLoop> RewardedCandidates =>
        _useInterAsReward ? _rewardLoops.Concat(_interLoops) : _rewardLoops;

    private static PreBidRequest? Slot(PreBidFormat format, string slotId, int width = 0, int height = 0) =>
        slotId.Length > 0 ? new(format, slotId, AppLovinHalcyra.AdNetworkName, width, height) : null;

    private List<AdUnitLoop> GetLoops(AdKind kind) => kind == AdKind.Interstitial ? _interLoops : _rewardLoops;

    private SemaphoreSlim GetLoadSlots(AdKind kind) => kind == AdKind.Interstitial ? _interLoadSlots : _rewardLoadSlots;

    /// <summary>Creates a loading loop for each ad unit. Only the last one requests a pre-bid.</summary>
    private void Fill(AdKind kind, List<string> adUnits, int recacheSeconds, PreBidRequest? preBid) =>
        GetLoops(kind)
            .AddRange(
                adUnits
                    .Index()
                    .Where(static unit => !string.IsNullOrEmpty(unit.Item))
                    .DistinctBy(static unit => unit.Item)
                    .Select(unit => new AdUnitLoop(
                        parent,
                        unit.Item,
                        kind,
                        unit.Index,
                        recacheSeconds,
                        GetBackoffSteps(unit.Item),
                        GetLoadSlots(kind),
                        _useInterAsReward && kind == AdKind.Interstitial,
                        unit.Item == adUnits[^1] ? preBid : null,
                        _cts!.Token
                    ))
            );

    private async Task WarmUp(AdKind kind, int delay, CancellationToken token)
    {
        if (GetLoops(kind).Count == 0)
        {
            return;
        }

        // Without a delay, nothing is awaited, so the loops are started before Initialize returns.
        if (delay >= 1)
        {
            Log.Info($"[AdPool] Warmup delay {delay}s for {kind} pool");
            await Frame.Delay(delay, Time.Real, token);
        }

        DumpPoolState(BeforePermission, kind, includePermissionView: true);
        GetLoops(kind).ForEach(static loop => loop.Start());
    }

    private void RequestWarmup(AdKind kind)
    {
        GetLoops(kind).ForEach(static loop => loop.TryLoad());
        DumpPoolState(BeforePermission, kind, includePermissionView: true);
    }

    private bool Show(AdKind kind, IEnumerable<AdUnitLoop> loops, string placement, out AdUnitLoop? selected)
    {
        DumpPoolState("Ad Units before selection", kind, includePermissionView: false);
        // Equal revenue goes to the lower TieBreakerIndex. If that is equal too, the stable sort
        // keeps rewarded loops ahead of interstitial ones, as RewardedCandidates lists them first.
        // ToList fixes the order before a Show call can change a loop's state.
        var candidates = loops
            .Where(static loop => loop.IsReady)
            .OrderByDescending(static loop => loop.EstimatedRevenue)
            .ThenBy(static loop => loop.TieBreakerIndex)
            .ToList();
        foreach (var loop in candidates)
        {
            // Read before Show, so that the log has the value that decided the order even if
            // showing changes it.
            var revenue = loop.EstimatedRevenue;
            var isSubstitute = loop.Format != kind;
            if (loop.Show(placement, isSubstitute))
            {
                selected = loop;
                var use = kind == AdKind.Rewarded ? $" (usedAsRewarded={isSubstitute})" : "";
                Log.Info(
                    string.Create(
                        CultureInfo.InvariantCulture,
                        $"[AdPool] Selected [{loop.Format}] [{loop.AdUnitId}] EstimatedRevenue={revenue} TieBreaker={loop.TieBreakerIndex}{use}"
                    )
                );
                return true;
            }
        }

        // Reached when no loop was ready or each ready one refused, so callers get null exactly
        // when the result is false.
        selected = null;
        var name = kind == AdKind.Rewarded ? "rewarded" : "interstitial";
        Log.Info($"[AdPool] No {name} could be shown (all became unready).");
        DumpPoolState($"No {name} could be shown. Final state", kind, includePermissionView: false);
        return false;
    }
}
