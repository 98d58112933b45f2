namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Selects the ad to show: the first choice of the backend, or else the one with the highest revenue.
/// </summary>
internal sealed class AdToShowSelector(
    CooldownSettingsProvider backend,
    AdPoolClient client,
    AdPoolRequestContext context,
    AdPoolsManager pools,
    AdModuleErrorReporter errors
)
{
    public AdLoop? LastSelected { get; private set; }

    /// <summary>
    /// Selects an ad and reports the selection to the backend. Returns null if no suitable ad is ready.
    /// </summary>
    public AdLoop? Select(AdUnitType type)
    {
        if (
            pools.GetPool(AdUnitType.Rewarded)?.HasReadyAd != true
            && pools.GetPool(AdUnitType.Interstitial)?.HasReadyAd != true
        )
        {
            return null;
        }

        LastSelected = SelectByBackend(type) ?? GetMostValuableAdFromLocalCache(type);
        if (LastSelected is { } loop)
        {
            backend.GetShowingSettings(type)?.Ads.RemoveAll(ad => IsSameAd(loop, ad));
            loop.RestartAttempts();
            var shown = AdCacheEntry.FromAdLoop(loop);
            shown.ShownAs = AdTypeConverter.ToAdType(type);
            context.ShownAds[loop.AdUnitType].Add(shown);
            client.RequestAsync().Forget();
        }

        return LastSelected;
    }

    /// <summary>
    /// Returns the ad with the highest revenue and marks it as selected by the module. An interstitial may replace a
    /// rewarded ad, but not the other way round. If no suitable ad is ready, reports an error and returns null.
    /// </summary>
    public AdLoop? GetMostValuableAdFromLocalCache(AdUnitType type)
    {
        var own = pools.GetPool(type)?.GetMostValuable();
        if (
            type == AdUnitType.Rewarded
            && pools.IsFlexible
            && pools.GetPool(AdUnitType.Interstitial)?.GetMostValuable() is { } other
            && other.Revenue > (own?.Revenue ?? double.NegativeInfinity)
        )
        {
            own = other;
        }

        if (own == null)
        {
            errors.Report(
                type == AdUnitType.Rewarded && pools.IsFlexible
                    ? "[AdToShowSelector] Cannot select neither rewarded nor interstitial. No available ad units found"
                    : $"[AdToShowSelector] Cannot select {type} ad. No available ad unit found"
            );
            return null;
        }

        own.FlowInfo.SelectionSource = SourceType.Client;
        return own;
    }

    private static bool IsSameAd(AdLoop loop, AdToShow ad) => Guid.TryParse(ad.FillId, out var id) && id == loop.LoadId;

    private AdLoop? SelectByBackend(AdUnitType type)
    {
        var loop = FindInShowList(backend.GetShowingSettings(type));
        if (loop == null)
        {
            errors.Report($"[AdToShowSelector] No ad found in {type} pool");
            if (backend.GetLoadingSettings(type)?.IsFlexible == true)
            {
                loop = backend
                    .AdaptiveAdSettings.Showing.Where(showing => showing.AdType != AdTypeConverter.ToAdType(type))
                    .Select(FindInShowList)
                    .FirstOrDefault(static found => found != null);
                if (loop == null)
                {
                    errors.Report(
                        $"[AdToShowSelector] No {type} ad found. Switching to {nameof(GetMostValuableAdFromLocalCache)}"
                    );
                }
            }
        }

        if (loop != null)
        {
            loop.FlowInfo.SelectionSource = SourceType.Server;
        }

        return loop;
    }

    private AdLoop? FindInShowList(AdTypeShowAds? showing) =>
        (showing?.Ads ?? [])
            .Select(ad =>
                pools.GetPool(AdTypeConverter.ToAdUnitType(ad.AdType))?.Loops.FirstOrDefault(loop => IsSameAd(loop, ad))
            )
            .FirstOrDefault(static loop => loop?.IsReadyToShow == true);
}
