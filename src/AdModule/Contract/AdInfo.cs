namespace EmberwickGames.Ads;

/// <summary>
/// Information about the latest ad of a type or an ad unit. Its values are empty before the first load and after a
/// failed one.
/// </summary>
public sealed class AdInfo(AdUnitType adType)
{
    public AdUnitType AdType { get; } = adType;

    public string? AdUnitId { get; set; }

    public string? WaterfallMediatedNetwork { get; set; }

    public string? WaterfallName { get; set; }

    public string? WaterfallTestName { get; set; }

    /// <summary>
    /// Load time in milliseconds. Like the names of the waterfall, it isn't updated by ads without waterfall
    /// information.
    /// </summary>
    public long WaterfallLatency { get; set; }

    public string? CreativeIdentifier { get; set; }

    public string? WaterfallAdUnitId { get; set; }

    /// <summary>Load time of the latest ad in milliseconds.</summary>
    public long WaterfallFullLatency { get; set; }

    public string? AdTypeProperty { get; set; }

    public string? DspName { get; set; }

    public static AdInfo Create(AdUnitType type, MediationAdInfo info)
    {
        var created = new AdInfo(type) { WaterfallLatency = info.LatencyMillis };
        created.FillFrom(info);
        return created;
    }

    /// <summary>
    /// Copies the information about a new ad. If it has no waterfall information, that of the previous ad is kept.
    /// </summary>
    public void FillFrom(MediationAdInfo info)
    {
        AdUnitId = WaterfallAdUnitId = info.AdUnitIdentifier;
        WaterfallMediatedNetwork = info.NetworkName;
        WaterfallFullLatency = info.LatencyMillis;
        CreativeIdentifier = info.CreativeIdentifier;
        DspName = info.DspName;
        if (info.WaterfallInfo is { } waterfall)
        {
            WaterfallName = waterfall.Name;
            WaterfallTestName = waterfall.TestName;
            WaterfallLatency = info.LatencyMillis;
        }
    }

    public void Reset()
    {
        AdUnitId =
            WaterfallAdUnitId =
            WaterfallMediatedNetwork =
            WaterfallName =
            WaterfallTestName =
            CreativeIdentifier =
            DspName =
                null;
        WaterfallLatency = WaterfallFullLatency = 0;
    }
}
