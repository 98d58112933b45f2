namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Disables the network's own retries for the ad units marked by the backend, and lists marked ad units in
/// <c>disable_b2b_ad_unit_ids</c>. Uses all ad units if the backend has sent none for this session.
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
