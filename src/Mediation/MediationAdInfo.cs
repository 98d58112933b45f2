namespace Lexora.Mediation;

/// <summary>An advert as the network describes it.</summary>
public sealed record MediationAdInfo
{
    public string AdUnitIdentifier { get; init; } = "";

    /// <summary>"INTER", "REWARDED" or "BANNER".</summary>
    public string AdFormat { get; init; } = "";

    public string NetworkName { get; init; } = "";

    public string NetworkPlacement { get; init; } = "";

    /// <summary>Where the advert was shown, as the caller named it.</summary>
    public string Placement { get; init; } = "";

    public string CreativeIdentifier { get; init; } = "";

    /// <summary>What showing it pays, in dollars.</summary>
    public double Revenue { get; init; }

    public string RevenuePrecision { get; init; } = "";

    public MediationWaterfallInfo? WaterfallInfo { get; init; }

    public long LatencyMillis { get; init; }

    public string DspName { get; init; } = "";
}

/// <summary>The round of offers that an advert came from.</summary>
public sealed record MediationWaterfallInfo(string Name, string TestName, long LatencyMillis);

/// <summary>What the network pays the player in; the game has rewards of its own.</summary>
public sealed record MediationReward(string Label, int Amount);
