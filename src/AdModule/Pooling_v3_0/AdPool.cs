namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>Creates the loop that loads and shows the ads of an ad unit.</summary>
internal delegate AdLoop AdLoopFactory(
    AdUnitType type,
    AdUnitSettings settings,
    AdTypeSettings? typeSettings,
    AdFormatLoadingConfig config,
    bool takesPreBids,
    SemaphoreSlim loadSlots
);

/// <summary>The ad units of one ad type, as listed by the backend.</summary>
internal sealed class AdPool : FullscreenAdPool<AdLoop>
{
    private readonly AdUnitType type;
    private readonly AdTypeSettings? settings;
    private readonly AdFormatLoadingConfig config;
    private readonly AdModuleErrorReporter errors;

    /// <param name="settings">Loading settings of the backend; null to use the game's settings.</param>
    /// <param name="adUnitIds">Ad units of this session. The loading settings may contain additional ad units.</param>
    public AdPool(
        AdUnitType type,
        AdTypeSettings? settings,
        AdFormatLoadingConfig config,
        IReadOnlyList<string> adUnitIds,
        AdLoopFactory create,
        AdModuleErrorReporter errors
    )
        : base(settings?.MaxConcurrentAdLoadingRequests ?? config.Concurrency)
    {
        this.type = type;
        this.settings = settings;
        this.config = config;
        this.errors = errors;
        if (settings is null or { AdUnits.Count: 0 })
        {
            Report("Backend response AdUnits are empty.");
        }

        if (config.AdUnitIds.Length == 0)
        {
            Report("Fallback config AdUnits are empty.");
        }

        var further = (settings?.GetAdUnitIds() ?? []).Except(adUnitIds).Where(static id => id.Length > 0).ToList();
        foreach (var adUnitId in further)
        {
            Report(
                $"Ad Unit ID '{adUnitId}' from backend loading settings not present in session config adUnits array."
            );
        }

        SetLoops(
            adUnitIds
                .Concat(further)
                .Select(adUnitId =>
                    create(type, SettingsOf(adUnitId), settings, config, TakesPreBids(adUnitId), LoadSlots)
                )
        );

        bool TakesPreBids(string adUnitId) =>
            adUnitId == (config.AdUnitIds.Contains(adUnitId) ? config.PreBidAdUnitId : adUnitIds[^1]);

        AdUnitSettings SettingsOf(string adUnitId)
        {
            if (settings?.FindAdUnitSettings(adUnitId) is { } known)
            {
                return known;
            }

            var own = new AdUnitSettings { AdUnitId = adUnitId };
            settings?.AdUnits.Add(own);
            return own;
        }
    }

    /// <summary>Seconds between two checks whether the loaded ads have expired.</summary>
    public int RecacheInterval =>
        settings == null
            ? config.RecacheInterval
            : AdFormatLoadingConfig.NormalizeRecacheInterval(settings.AdRecacheTimeoutInSec);

    public void StartLoops()
    {
        if (settings is null or { AdUnits.Count: 0 })
        {
            Report(
                "Cannot start ad loops. AdUnits are empty in backend loading settings. Running all created ad loops instead."
            );
        }

        foreach (var loop in Loops)
        {
            loop.Start(StoppingToken);
        }
    }

    /// <summary>Applies new settings. Ad units that are no longer listed stop loading.</summary>
    public void Apply(AdTypeSettings settings)
    {
        foreach (var loop in Loops)
        {
            if (settings.FindAdUnitSettings(loop.AdUnitId) is { } own)
            {
                loop.Settings = own;
                loop.Resume();
            }
            else
            {
                loop.Pause();
            }
        }
    }

    private void Report(string text) => errors.Report($"[AdPool] [{type}] {text}");
}
