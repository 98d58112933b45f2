namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>The kind of an advert as the backend numbers it, which is not how the module does.</summary>
internal enum AdType
{
    Unspecified = 0,
    Interstitial = 1,
    Rewarded = 2,
}

/// <summary>The only way from one numbering to the other.</summary>
internal static class AdTypeConverter
{
    public static AdType ToAdType(AdUnitType type) =>
        type switch
        {
            AdUnitType.Interstitial => AdType.Interstitial,
            AdUnitType.Rewarded => AdType.Rewarded,
            _ => AdType.Unspecified,
        };

    public static AdUnitType ToAdUnitType(AdType type) =>
        type switch
        {
            AdType.Interstitial => AdUnitType.Interstitial,
            AdType.Rewarded => AdUnitType.Rewarded,
            _ => AdUnitType.Banner,
        };
}
