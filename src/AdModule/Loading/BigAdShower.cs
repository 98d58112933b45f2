namespace EmberwickGames.Ads.Internal;

/// <summary>Shows ads from the pools of one loading strategy. If no ad can be shown, the reason is reported.</summary>
internal abstract class BigAdShower<TLoop>(BigAdEventsProvider events, IAdModuleLogger logger, AdModuleLogWriter log)
    : IBigAdProvider,
        IAdModuleService
    where TLoop : FullscreenAdLoop
{
    /// <summary>Last load error of each ad type. Removed when an ad is selected for a request of that type.</summary>
    private readonly Dictionary<AdUnitType, CustomErrorAdInfo> loadErrors = [];

    public bool HasRewarded => GetReadyCount(AdUnitType.Rewarded) > 0;

    public bool HasInterstitial => GetReadyCount(AdUnitType.Interstitial) > 0;

    public bool IsTriggeringAdDisplayFailedInsteadOfAdShow
    {
        get;
        set
        {
            field = value;
            foreach (var loop in Loops)
            {
                loop.IsTriggeringAdDisplayFailedInsteadOfAdShow = value;
            }
        }
    }

    protected abstract IEnumerable<TLoop> Loops { get; }

    public virtual void Start(AdModuleSettings settings) => events.AdNotLoaded += OnAdNotLoaded;

    public virtual void Stop() => events.AdNotLoaded -= OnAdNotLoaded;

    public async Task<bool> ShowAdAsync(AdUnitType type, AdUnitContext context)
    {
        if (type == AdUnitType.Banner)
        {
            return false;
        }

        try
        {
            if (Choose(type) is not { } loop)
            {
                events.RaiseAdNotStarted(
                    type,
                    new(
                        loadErrors.GetValueOrDefault(type),
                        AdNotStartedAnalytics.NotAvailable,
                        default,
                        context.Placement
                    )
                );
                return false;
            }

            loadErrors.Remove(type);
            return await loop.ShowAsync(context, type, GetReadyCount(type));
        }
        catch (AdDisplayFailedException failure)
        {
            events.RaiseAdNotStarted(
                type,
                new(failure.CustomErrorAdInfo, AdNotStartedAnalytics.NotShown, failure.LoadId, context.Placement)
            );
        }
        catch (Exception exception)
        {
            logger.LogFailure(
                $"[{GetType().Name}.ShowAdInternalAsync] [{type}] Placement: {context.Placement}",
                exception
            );
            events.RaiseAdNotStarted(type, new(null, AdNotStartedAnalytics.NotShown, default, context.Placement));
        }

        return false;
    }

    public void LogAllAdUnits()
    {
        foreach (var loop in Loops)
        {
            log.Write($"[{loop.AdUnitType}] {loop.AdUnitId}: {loop.State}");
        }
    }

    /// <summary>Number of loaded ads that can serve a request of this type.</summary>
    protected abstract int GetReadyCount(AdUnitType type);

    /// <summary>Selects the ad unit whose ad will be shown; null if no suitable ad is ready.</summary>
    protected abstract TLoop? Choose(AdUnitType type);

    private void OnAdNotLoaded(AdUnitType type, CustomErrorAdInfo error) => loadErrors[type] = error;
}
