namespace Lexora.Configs;

/// <summary>Retry delays of the ad units after failed loads.</summary>
public sealed class AdUnitCollection : AbstractConfig
{
    public static readonly int[] DEFAULT_BACKOFF_STEPS = [30, 60, 120];

    public List<AdUnitEntry> items = [];

    public List<AdUnitEntry> Items => items;

    /// <summary>Returns the retry delays of an ad unit in seconds. Don't modify the returned array.</summary>
    public int[] GetBackoffSteps(string adUnitId)
    {
        var entry = items.Find(item => string.Equals(item.adUnit, adUnitId, StringComparison.OrdinalIgnoreCase));
        return entry?.backoffSteps is { Length: > 0 } steps ? steps : DEFAULT_BACKOFF_STEPS;
    }

    public override void ApplyJson(string json) => ApplyJson<List<AdUnitEntry>>(json, entries => items = entries);
}
