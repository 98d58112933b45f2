namespace OrreryGames.Halcyra;

/// <summary>
/// Information about an ad. A new record is created each time an ad is loaded, is shown or earns revenue.
/// </summary>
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

    /// <summary>Whether an interstitial was shown instead of a rewarded ad.</summary>
    public bool UsedAsRewarded;

    /// <summary>
    /// Number of failed loads since the last successful one, at the time when this record was created.
    /// </summary>
    public int RetryAttempts;

    /// <summary>Number of ad units that had a loaded ad when this record was created.</summary>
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
