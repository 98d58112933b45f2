namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// The latest settings sent by the backend. The objects are updated in place, so callers can keep references to them.
/// </summary>
internal sealed class CooldownSettingsProvider(AdUnitLoadStrategyProvider strategy) : ICooldownSettingsProvider
{
    public AdaptiveAdSettings AdaptiveAdSettings { get; } = new();

    public AdConfigBundle AdConfigBundle { get; } = new();

    public CooldownSettings CooldownSettings { get; } = new();

    public ICooldownSettings Value => CooldownSettings;

    /// <summary>Whether the backend controls loading and has sent banner ad units.</summary>
    public bool HasBannerAdUnits => IsBackendStrategyActive && AdConfigBundle.Banner!.AdUnits.Count > 0;

    private bool IsBackendStrategyActive => strategy.Current == AdUnitLoadStrategy.Pooling_v3_0;

    public AdTypeSettings? GetLoadingSettings(AdUnitType type) =>
        AdaptiveAdSettings.Loading.Find(settings => settings.AdType == AdTypeConverter.ToAdType(type));

    public AdTypeShowAds? GetShowingSettings(AdUnitType type) =>
        AdaptiveAdSettings.Showing.Find(settings => settings.AdType == AdTypeConverter.ToAdType(type));

    public SessionAdUnitType? GetSessionAdUnitType(AdUnitType type) =>
        AdConfigBundle.SessionAdUnit!.AdTypes.Find(settings => settings.AdType == AdTypeConverter.ToAdType(type));

    /// <summary>Whether the backend controls loading and has sent ad units of this type.</summary>
    public bool HasLoadingAdUnits(AdUnitType type) =>
        IsBackendStrategyActive && GetLoadingSettings(type)?.AdUnits.Count > 0;
}
