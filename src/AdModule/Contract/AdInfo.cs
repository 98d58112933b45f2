namespace EmberwickGames.Ads;

/// <summary>The last advert of a kind or of an ad unit.</summary>
public sealed class AdInfo(AdUnitType adType)
{
    public AdUnitType AdType { get; } = adType;

    public string? AdUnitId { get; set; }

    public string? WaterfallMediatedNetwork { get; set; }

    public string? WaterfallName { get; set; }

    public string? WaterfallTestName { get; set; }

    /// <summary>In milliseconds, as the other one.</summary>
    public long WaterfallLatency { get; set; }

    public string? CreativeIdentifier { get; set; }

    public string? WaterfallAdUnitId { get; set; }

    public long WaterfallFullLatency { get; set; }

    public string? AdTypeProperty { get; set; }

    public string? DspName { get; set; }

    public static AdInfo Create(AdUnitType type, MediationAdInfo info)
    {
        var created = new AdInfo(type) { WaterfallLatency = info.LatencyMillis };
        created.FillFrom(info);
        return created;
    }

    /// <summary>An advert without a waterfall leaves what is known of the last one.</summary>
    public void FillFrom(MediationAdInfo info)
    {
        AdUnitId = WaterfallAdUnitId = info.AdUnitIdentifier;
        WaterfallMediatedNetwork = info.NetworkName;
        WaterfallFullLatency = info.LatencyMillis;
        (CreativeIdentifier, DspName) = (info.CreativeIdentifier, info.DspName);
        if (info.WaterfallInfo is { } waterfall)
        {
            (WaterfallName, WaterfallTestName, WaterfallLatency) = (
                waterfall.Name,
                waterfall.TestName,
                info.LatencyMillis
            );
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
