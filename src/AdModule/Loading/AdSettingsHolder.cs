namespace EmberwickGames.Ads.Internal;

/// <summary>Stores the ad settings that the game passes to the module.</summary>
internal sealed class AdSettingsHolder
{
    private IdsSettings? ids;

    public AdSettings? Settings { get; private set; }

    public void Apply(AdModuleSettings settings)
    {
        Settings = settings.Ad;
        ids = settings.Ids;
    }

    /// <summary>The ad units of a type, in the order of the game's settings.</summary>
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
