namespace EmberwickGames.Ads.Internal;

/// <summary>Counts the loads of the full-screen ad units in this run.</summary>
internal sealed class AdUnitRequestCounters
{
    /// <summary>By kind and ad unit, and by kind alone.</summary>
    private readonly Dictionary<string, int> counts = [];

    public void Increment(string adUnitId, AdUnitType type)
    {
        counts[$"{type} {adUnitId}"] = GetCount(adUnitId, type) + 1;
        counts[$"{type}"] = GetTotal(type) + 1;
    }

    public int GetCount(string adUnitId, AdUnitType type) => counts.GetValueOrDefault($"{type} {adUnitId}");

    public int GetTotal(AdUnitType type) => counts.GetValueOrDefault($"{type}");
}
