namespace EmberwickGames.Ads.Internal;

/// <summary>Counts the loads of full-screen ad units in this session. Only loading strategy v3.0 counts them.</summary>
internal sealed class AdUnitRequestCounters
{
    /// <summary>Number of loads for each ad unit, and the total for each ad type.</summary>
    private readonly Dictionary<string, long> counts = [];

    public void Increment(string adUnitId, AdUnitType type)
    {
        counts[$"{type} {adUnitId}"] = GetCount(adUnitId, type) + 1;
        counts[$"{type}"] = GetTotal(type) + 1;
    }

    public long GetCount(string adUnitId, AdUnitType type) => counts.GetValueOrDefault($"{type} {adUnitId}");

    public long GetTotal(AdUnitType type) => counts.GetValueOrDefault($"{type}");
}
