namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>All that the backend has said last. The records stay the same ones, so that others can hold on to them.</summary>
internal sealed class CooldownSettingsProvider(AdUnitLoadStrategyProvider strategy) : ICooldownSettingsProvider
{
    public AdaptiveAdSettings AdaptiveAdSettings { get; } = new();

    public AdConfigBundle AdConfigBundle { get; } = new();

    public CooldownSettings CooldownSettings { get; } = new();

    public ICooldownSettings Value => CooldownSettings;

    /// <summary>Whether the backend rules and has named ad units for banners.</summary>
    public bool HasBannerAdUnits => IsBackendStrategyActive && AdConfigBundle.Banner!.AdUnits.Count > 0;

    private bool IsBackendStrategyActive => strategy.Current == AdUnitLoadStrategy.Pooling_v3_0;

    public AdTypeSettings? GetLoadingSettings(AdUnitType type) =>
        AdaptiveAdSettings.Loading.Find(settings => settings.AdType == AdTypeConverter.ToAdType(type));

    public AdTypeShowAds? GetShowingSettings(AdUnitType type) =>
        AdaptiveAdSettings.Showing.Find(settings => settings.AdType == AdTypeConverter.ToAdType(type));

    public SessionAdUnitType? GetSessionAdUnitType(AdUnitType type) =>
        AdConfigBundle.SessionAdUnit!.AdTypes.Find(settings => settings.AdType == AdTypeConverter.ToAdType(type));

    /// <summary>Whether the backend rules and has named ad units to load for this kind.</summary>
    public bool HasLoadingAdUnits(AdUnitType type) =>
        IsBackendStrategyActive && GetLoadingSettings(type)?.AdUnits.Count > 0;
}
