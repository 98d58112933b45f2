namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>Includes all ad units of the settings, because the module reloads them itself.</summary>
internal sealed class MaxAdUnitExtraParameters(IMediationSdk network, AdSettingsHolder settings)
    : Internal.MaxAdUnitExtraParameters(network)
{
    protected override IEnumerable<string> GetAutoRetryDisabledAdUnitIds(AdUnitType type) =>
        settings.GetAdUnitIds(type);

    protected override IEnumerable<string> GetB2bAdUnitIds(AdUnitType type) => settings.GetAdUnitIds(type);
}
