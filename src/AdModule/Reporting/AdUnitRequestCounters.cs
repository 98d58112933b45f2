namespace EmberwickGames.Ads.Internal;

/// <summary>Counts the loads of full-screen ad units in this session.</summary>
internal sealed class AdUnitRequestCounters
{
    /// <summary>Counts by type and ad unit, and by type only.</summary>
    private readonly Dictionary<string, int> counts = [];

    public void Increment(string adUnitId, AdUnitType type)
    {
        counts[$"{type} {adUnitId}"] = GetCount(adUnitId, type) + 1;
        counts[$"{type}"] = GetTotal(type) + 1;
    }

    public int GetCount(string adUnitId, AdUnitType type) => counts.GetValueOrDefault($"{type} {adUnitId}");

    public int GetTotal(AdUnitType type) => counts.GetValueOrDefault($"{type}");
}
