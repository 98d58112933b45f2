namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>An entry of a list in the backend's settings.</summary>
internal interface ISettingsEntry<T>
{
    /// <summary>Identifies the entry within its list. The backend may omit it.</summary>
    object? Key { get; }

    /// <summary>
    /// Copies the values of a received entry into this one. This object is kept, because other classes may have
    /// references to it.
    /// </summary>
    /// <param name="path">Name of the list in error reports.</param>
    void Merge(T incoming, SettingsMerge merge, string path);
}

/// <summary>
/// Updates lists of settings in place: existing entries get the new values and aren't replaced by new objects.
/// </summary>
internal sealed class SettingsMerge(Action<string> report)
{
    public static void Take(ref string? stored, string? incoming) =>
        stored = string.IsNullOrEmpty(incoming) ? stored : incoming;

    public static void Refill<T>(List<T> stored, List<T> incoming)
    {
        if (incoming.Count > 0)
        {
            stored.Clear();
            stored.AddRange(incoming);
        }
    }

    /// <summary>
    /// Updates the stored entries that have the same key as a received one, adds new entries and removes missing ones.
    /// If several received entries have the same key, the last one has priority. An empty received list changes
    /// nothing.
    /// </summary>
    public void MergeByKey<T>(List<T> stored, List<T> incoming, string path)
        where T : class, ISettingsEntry<T>, new()
    {
        ReportDuplicates(incoming, path);
        if (incoming.Count == 0)
        {
            return;
        }

        var incomingKeys = incoming.Select(static entry => entry.Key).ToHashSet();
        var seenKeys = new HashSet<object?>();
        stored.RemoveAll(entry => !incomingKeys.Contains(entry.Key) || !seenKeys.Add(entry.Key));
        foreach (var group in incoming.GroupBy(static entry => entry.Key))
        {
            var own = stored.Find(entry => Equals(entry.Key, group.Key));
            if (own == null)
            {
                stored.Add(own = new());
            }

            foreach (var entry in group)
            {
                own.Merge(entry, this, path);
            }
        }
    }

    /// <summary>
    /// Updates each stored entry with the received entry at the same position, and adapts the length of the stored
    /// list. An empty received list changes nothing.
    /// </summary>
    public void MergeByPosition<T>(List<T> stored, List<T> incoming, string path)
        where T : class, ISettingsEntry<T>, new()
    {
        ReportDuplicates(incoming, path);
        if (incoming.Count == 0)
        {
            return;
        }

        stored.RemoveRange(Math.Min(stored.Count, incoming.Count), Math.Max(0, stored.Count - incoming.Count));
        while (stored.Count < incoming.Count)
        {
            stored.Add(new());
        }

        foreach (var (own, entry) in stored.Zip(incoming))
        {
            own.Merge(entry, this, path);
        }
    }

    private void ReportDuplicates<T>(List<T> incoming, string path)
        where T : ISettingsEntry<T>
    {
        var uniqueCount = incoming.Select(static entry => entry.Key).Distinct().Count();
        if (incoming.Count > uniqueCount)
        {
            report(
                $"[AdPoolSettingsUpdater] Found {incoming.Count - uniqueCount} duplicate(s) in {path}. "
                    + $"Original count: {incoming.Count}, unique count: {uniqueCount}. Duplicates were discarded."
            );
        }
    }
}
