/*
 * Sits between the game and a network's banners and decides which load events get through. Create
 * registers a pending load, which the network's Loaded or LoadFailed completes; if neither comes
 * in time, or the call throws, PendingRequests reports a failure itself. The set of loaded ad
 * units then lets refreshes pass, while the remaining calls are forwarded and their exceptions
 * logged.
 */
namespace Lexora.Mediation;

/// <summary>
/// Wraps banner ads, so that each load either succeeds or fails, and exceptions don't reach the caller.
/// </summary>
internal sealed class ReliableBannerAds : IBannerAds
{
    private readonly IBannerAds ads;
    private readonly PendingRequests loads = new();

    /// <summary>
    /// Ad units whose banner has loaded. Their later <see cref="Loaded"/> events come from automatic refreshes and are
    /// passed on.
    /// </summary>
    private readonly HashSet<string> loaded = [];

    public ReliableBannerAds(IBannerAds ads)
    {
        this.ads = ads;
        // Only a pending load can fail here, so a failed refresh of a loaded banner is dropped.
        ads.LoadFailed += (id, error) => loads.Complete(id, () => LoadFailed?.Invoke(id, error));
        ads.Loaded += (id, info) =>
        {
            // Runs only for a pending load. A banner that arrives after the timeout isn't added,
            // and the check below drops it, since its failure was already reported.
            loads.Complete(id, () => loaded.Add(id));
            if (loaded.Contains(id))
            {
                Loaded?.Invoke(id, info);
            }
        };
    }

    public event Action<string, MediationAdInfo>? Loaded;

    public event Action<string, MediationErrorInfo>? LoadFailed;

    public event Action<string, MediationAdInfo>? RevenuePaid
    {
        add => ads.RevenuePaid += value;
        remove => ads.RevenuePaid -= value;
    }

    public void Create(string adUnitId, BannerPosition position, bool isAdaptive = true)
    {
        // The ad unit counts as not loaded until a pending load completes. Otherwise a banner that
        // arrives after its timeout would pass as a refresh.
        loaded.Remove(adUnitId);
        loads.Start(
            adUnitId,
            () => ads.Create(adUnitId, position, isAdaptive),
            error => LoadFailed?.Invoke(adUnitId, error)
        );
    }

    public void SetBackgroundColor(string adUnitId, uint color) => Try(() => ads.SetBackgroundColor(adUnitId, color));

    public void SetPlacement(string adUnitId, string? placement) => Try(() => ads.SetPlacement(adUnitId, placement));

    public void Show(string adUnitId) => Try(() => ads.Show(adUnitId));

    public void Hide(string adUnitId) => Try(() => ads.Hide(adUnitId));

    public void Destroy(string adUnitId) => Try(() => ads.Destroy(adUnitId));

    public void StartAutoRefresh(string adUnitId) => Try(() => ads.StartAutoRefresh(adUnitId));

    public void StopAutoRefresh(string adUnitId) => Try(() => ads.StopAutoRefresh(adUnitId));

    public void SetExtraParameter(string adUnitId, string key, string? value) =>
        Try(() => ads.SetExtraParameter(adUnitId, key, value));

    public void SetLocalExtraParameter(string adUnitId, string key, object? value) =>
        Try(() => ads.SetLocalExtraParameter(adUnitId, key, value));

    private static void Try(Action call) => SafeCall.Try(call, "The banner");
}
