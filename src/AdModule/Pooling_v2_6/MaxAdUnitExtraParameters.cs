namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>
/// Disables the network's own retries for all full-screen ad units in the game's settings, and lists these ad units in
/// <c>disable_b2b_ad_unit_ids</c>.
/// </summary>
internal sealed class MaxAdUnitExtraParameters(IMediationSdk network, AdSettingsHolder settings)
    : Internal.MaxAdUnitExtraParameters(network)
{
    protected override IEnumerable<string> GetAutoRetryDisabledAdUnitIds(AdUnitType type) =>
        settings.GetAdUnitIds(type);

    protected override IEnumerable<string> GetB2bAdUnitIds(AdUnitType type) => settings.GetAdUnitIds(type);
}
