namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Ad type in the numbering of the backend, which differs from that of <see cref="AdUnitType"/>.</summary>
internal enum AdType
{
    Unspecified = 0,
    Interstitial = 1,
    Rewarded = 2,
}

/// <summary>Converts between the ad types of the backend and of the module.</summary>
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
