namespace Lexora.Services;

/// <summary>The round of offers that an advert came from.</summary>
public sealed record WaterfallInfo(string Name, string TestName, long LatencyMillis);
