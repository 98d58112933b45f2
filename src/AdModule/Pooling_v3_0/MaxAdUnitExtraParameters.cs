namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Disables the network's own retries and business-to-business demand for the ad units marked by the backend, or for
/// all if the backend has sent no ad units for this session.
/// </summary>
internal sealed class MaxAdUnitExtraParameters(
    IMediationSdk network,
    AdSettingsHolder settings,
    CooldownSettingsProvider backend
) : Internal.MaxAdUnitExtraParameters(network)
{
    protected override IEnumerable<string> GetAutoRetryDisabledAdUnitIds(AdUnitType type) =>
        Get(type, static unit => unit.DisableAutoRetries);

    protected override IEnumerable<string> GetB2bAdUnitIds(AdUnitType type) =>
        Get(type, static unit => unit.DisableB2b);

    private IEnumerable<string> Get(AdUnitType type, Func<SessionAdUnit, bool> isMarked) =>
        backend.GetSessionAdUnitType(type)?.AdUnits.Where(isMarked).Select(static unit => unit.AdUnitId ?? "")
        ?? (
            backend.HasLoadingAdUnits(type)
                ? backend.GetLoadingSettings(type)!.GetAdUnitIds()
                : settings.GetAdUnitIds(type)
        );
}
