namespace EmberwickGames.Ads.Internal;

/// <summary>What the settings say of adverts, for all who come to it later.</summary>
internal sealed class AdSettingsHolder
{
    private IdsSettings? ids;

    public AdSettings? Settings { get; private set; }

    public void Apply(AdModuleSettings settings) => (Settings, ids) = (settings.Ad, settings.Ids);

    /// <summary>The ad units of a kind, the first choice first.</summary>
    public string[] GetAdUnitIds(AdUnitType type) =>
        type switch
        {
            AdUnitType.Banner => ids?.BannerAdUnits,
            AdUnitType.Interstitial => ids?.InterstitialAdUnits,
            _ => ids?.RewardedAdUnits,
        } ?? [];

    public AdFormatLoadingConfig GetLoadingConfig(AdUnitType type) =>
        new(GetAdUnitIds(type), (type == AdUnitType.Interstitial ? Settings!.Interstitial : Settings!.Rewarded)!);
}
