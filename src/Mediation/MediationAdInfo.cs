namespace Lexora.Mediation;

/// <summary>Information about an ad from the ad network.</summary>
public sealed record MediationAdInfo
{
    public string AdUnitIdentifier { get; init; } = "";

    /// <summary>The ad format: "INTER", "REWARDED" or "BANNER".</summary>
    public string AdFormat { get; init; } = "";

    public string NetworkName { get; init; } = "";

    public string NetworkPlacement { get; init; } = "";

    /// <summary>Where the ad was shown, as specified by the caller.</summary>
    public string Placement { get; init; } = "";

    public string CreativeIdentifier { get; init; } = "";

    /// <summary>Revenue for showing the ad, in US dollars.</summary>
    public double Revenue { get; init; }

    public string RevenuePrecision { get; init; } = "";

    public MediationWaterfallInfo? WaterfallInfo { get; init; }

    public long LatencyMillis { get; init; }

    public string DspName { get; init; } = "";
}

/// <summary>The waterfall (the sequence of requests to ad sources) that returned an ad.</summary>
public sealed record MediationWaterfallInfo(string Name, string TestName, long LatencyMillis);

/// <summary>The reward as defined by the ad network. The game has its own rewards.</summary>
public sealed record MediationReward(string Label, int Amount);
