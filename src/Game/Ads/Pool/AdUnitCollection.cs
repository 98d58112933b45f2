namespace Lexora.Configs;

/// <summary>How long each ad unit waits after a failed load before it tries again.</summary>
public sealed class AdUnitCollection : AbstractConfig
{
    public static readonly int[] DEFAULT_BACKOFF_STEPS = [30, 60, 120];

    public List<AdUnitEntry> items = [];

    public List<AdUnitEntry> Items => items;

    /// <summary>The steps of an ad unit, in seconds; the array is the record's own and not to be changed.</summary>
    public int[] GetBackoffSteps(string adUnitId)
    {
        var entry = items.Find(item => string.Equals(item.adUnit, adUnitId, StringComparison.OrdinalIgnoreCase));
        return entry?.backoffSteps is { Length: > 0 } steps ? steps : DEFAULT_BACKOFF_STEPS;
    }

    public override void ApplyJson(string json) => ApplyJson<List<AdUnitEntry>>(json, entries => items = entries);
}
