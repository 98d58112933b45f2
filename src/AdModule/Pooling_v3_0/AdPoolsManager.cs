namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Manages the pools for interstitials and rewarded ads. The pools are created after the backend's first response.
/// </summary>
internal sealed class AdPoolsManager(
    AdSettingsHolder settings,
    CooldownSettingsProvider backend,
    AdPoolSettingsUpdater updater,
    BigAdEventsProvider events,
    AdModuleErrorReporter errors,
    AdLoopFactory create
) : IAdModuleService
{
    private readonly Dictionary<AdUnitType, AdPool> pools = [];

    /// <summary>Whether an interstitial may replace a rewarded ad.</summary>
    public bool IsFlexible =>
        backend.GetLoadingSettings(AdUnitType.Rewarded)?.IsFlexible ?? settings.Settings?.Rewarded?.IsFlexible == true;

    /// <summary>Whether one of the pools has no ad to show.</summary>
    public bool HasEmptyPool => pools.Values.Any(static pool => !pool.HasReadyAd);

    /// <summary>
    /// Seconds between two checks whether loaded ads have expired, in the pool that checks most often.
    /// </summary>
    public int RecacheInterval => pools.Values.Min(static pool => pool.RecacheInterval);

    public AdPool? GetPool(AdUnitType type) => pools.GetValueOrDefault(type);

    /// <summary>Number of loaded ads that can serve a request of this type.</summary>
    public int GetReadyCount(AdUnitType type) =>
        (GetPool(type)?.ReadyCount ?? 0)
        + (type == AdUnitType.Rewarded && IsFlexible ? GetReadyCount(AdUnitType.Interstitial) : 0);

    public void Start(AdModuleSettings started)
    {
        events.GetReadyAdsCountRequested += GetReadyCount;
        updater.SettingsUpdated += OnSettingsUpdated;
    }

    public void Stop()
    {
        events.GetReadyAdsCountRequested -= GetReadyCount;
        updater.SettingsUpdated -= OnSettingsUpdated;
        foreach (var pool in pools.Values)
        {
            pool.Dispose();
        }

        pools.Clear();
    }

    /// <summary>Creates the pools for the ad units sent by the backend.</summary>
    /// <returns>False if an ad type has no ad units. No pools are created then.</returns>
    public bool CreatePools()
    {
        if (
            GetAdUnitIds(AdUnitType.Rewarded) is not { Count: > 0 } rewarded
            || GetAdUnitIds(AdUnitType.Interstitial) is not { Count: > 0 } interstitials
        )
        {
            return false;
        }

        CreatePool(AdUnitType.Rewarded, rewarded);
        CreatePool(AdUnitType.Interstitial, interstitials);
        return true;
    }

    public void StartLoops()
    {
        foreach (var pool in pools.Values)
        {
            pool.StartLoops();
        }
    }

    private void CreatePool(AdUnitType type, List<string> adUnitIds)
    {
        var pool = pools[type] = new(
            type,
            backend.GetLoadingSettings(type),
            settings.GetLoadingConfig(type),
            adUnitIds,
            create,
            errors
        );
        pool.ReadyChanged += () =>
            events.RaiseAdStateChanged(AdUnitType.Rewarded, GetReadyCount(AdUnitType.Rewarded) > 0);
    }

    private List<string> GetAdUnitIds(AdUnitType type)
    {
        var session = WithoutDuplicates(backend.GetSessionAdUnitType(type)?.GetAdUnitIds());
        if (session.Count > 0)
        {
            return session;
        }

        errors.Report(
            $"[AdPoolsManager] [{type}]No ad units in backend session config. Using loading settings ad units."
        );
        return WithoutDuplicates(backend.GetLoadingSettings(type)?.GetAdUnitIds());

        static List<string> WithoutDuplicates(IEnumerable<string>? adUnitIds) =>
            [.. (adUnitIds ?? []).Where(static id => id.Length > 0).Distinct()];
    }

    private void OnSettingsUpdated()
    {
        foreach (var loading in backend.AdaptiveAdSettings.Loading)
        {
            GetPool(AdTypeConverter.ToAdUnitType(loading.AdType))?.Apply(loading);
        }
    }
}
