namespace OrreryGames.Halcyra;

/// <summary>An advert as the game knows it. A load, a show and a payment each have their own record of it.</summary>
public sealed class HalcyraAdInfo
{
    public string AdUnitIdentifier = "";
    public string AdFormat = "";
    public string NetworkName = "";
    public string NetworkPlacement = "";
    public string Placement = "";
    public string CreativeIdentifier = "";
    public double Revenue;
    public string RevenuePrecision = "";
    public WaterfallInfo? WaterfallInfo;
    public long LatencyMillis;
    public string DspName = "";
    public int AdDuration;
    public string AdReviewCreativeIdentifier = "";

    /// <summary>An advert without a reward took the place of one that has a reward.</summary>
    public bool UsedAsRewarded;

    /// <summary>Failed loads before this one.</summary>
    public int RetryAttempts;

    /// <summary>Ad units that had something to show at that moment.</summary>
    public int ReadyAdUnitsCount;

    public string WaterfallAdUnitId = "";

    public AdType GetAdType() =>
        AdFormat.ToLowerInvariant() switch
        {
            "interstitial" or "inter" => AdType.Interstitial,
            "rewarded" or "rewarded_inter" => AdType.Rewarded,
            "banner" => AdType.Banner,
            _ => AdType.Unknown,
        };

    public HalcyraAdInfo Clone() => (HalcyraAdInfo)MemberwiseClone();

    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"AdUnitIdentifier: {AdUnitIdentifier}, AdFormat: {AdFormat}, NetworkName: {NetworkName}, NetworkPlacement: {NetworkPlacement}, "
                + $"Placement: {Placement}, CreativeIdentifier: {CreativeIdentifier}, Revenue: {Revenue}, RevenuePrecision: {RevenuePrecision}, "
                + $"WaterfallInfo: {WaterfallInfo}, LatencyMillis: {LatencyMillis}, DspName: {DspName}, AdDuration: {AdDuration}, "
                + $"AdReviewCreativeIdentifier: {AdReviewCreativeIdentifier}"
        );
}
