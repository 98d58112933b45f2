namespace OrreryGames.Halcyra;

/// <summary>The waterfall (ordered list of ad networks) that delivered an ad.</summary>
public sealed record WaterfallInfo(string Name, string TestName, long LatencyMillis)
{
    public override string ToString() => $"Name: {Name}, TestName: {TestName}, LatencyMillis: {LatencyMillis}";
}
