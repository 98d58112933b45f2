namespace OrreryGames.Halcyra;

/// <summary>The round of offers that an advert came from.</summary>
public sealed record WaterfallInfo(string Name, string TestName, long LatencyMillis)
{
    public override string ToString() => $"Name: {Name}, TestName: {TestName}, LatencyMillis: {LatencyMillis}";
}
