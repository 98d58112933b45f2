namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Sets the ad network's extra parameters for the full-screen ad units that the backend has marked. If the backend has
/// sent no ad units of a type for this session, sets them for all ad units of this type.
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
