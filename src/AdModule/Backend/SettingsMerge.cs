namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>An entry of a list in the backend's settings.</summary>
internal interface ISettingsEntry<T>
{
    /// <summary>What says that two entries are the same one; the backend may leave it out.</summary>
    object? Key { get; }

    /// <summary>Takes over what has come, and keeps its own identity: others hold on to it.</summary>
    /// <param name="path">Names the entry's list in reports.</param>
    void Merge(T incoming, SettingsMerge merge, string path);
}

/// <summary>Brings lists of settings up to date without replacing their entries.</summary>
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

    /// <summary>What is no longer named goes, what is new comes to the end. An empty list changes nothing.</summary>
    public void MergeByKey<T>(List<T> stored, List<T> incoming, string path)
        where T : class, ISettingsEntry<T>, new()
    {
        ReportDuplicates(incoming, path);
        if (incoming.Count == 0)
        {
            return;
        }

        var wanted = incoming.Select(static entry => entry.Key).ToHashSet();
        var kept = new HashSet<object?>();
        stored.RemoveAll(entry => !wanted.Contains(entry.Key) || !kept.Add(entry.Key));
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

    /// <summary>The order is what counts. An empty list changes nothing here either.</summary>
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
        var different = incoming.Select(static entry => entry.Key).Distinct().Count();
        if (incoming.Count > different)
        {
            report(
                $"[AdPoolSettingsUpdater] Found {incoming.Count - different} duplicate(s) in {path}. "
                    + $"Original count: {incoming.Count}, unique count: {different}. Duplicates were discarded."
            );
        }
    }
}
