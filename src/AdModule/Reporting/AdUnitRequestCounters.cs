namespace EmberwickGames.Ads.Internal;

/// <summary>Counts the loads of each full-screen ad unit in this run.</summary>
internal sealed class AdUnitRequestCounters
{
    private readonly Dictionary<(AdUnitType Type, string AdUnitId), int> counts = [];

    public void Increment(string adUnitId, AdUnitType type)
    {
        if (adUnitId.Length > 0 && type != AdUnitType.Banner)
        {
            counts[(type, adUnitId)] = GetCount(adUnitId, type) + 1;
        }
    }

    public int GetCount(string adUnitId, AdUnitType type) => counts.GetValueOrDefault((type, adUnitId));

    public int GetTotal(AdUnitType type) => counts.Where(count => count.Key.Type == type).Sum(static count => count.Value);
}
