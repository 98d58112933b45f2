namespace OrreryGames.Utils;

/// <summary>Merges dictionaries.</summary>
public static class DictionaryExtensions
{
    /// <summary>Copies all entries to the target. Existing entries are overwritten.</summary>
    public static void AppendDictionary(
        this IDictionary<string, object> target,
        IReadOnlyDictionary<string, int>? appended
    )
    {
        foreach (var (key, value) in appended ?? new Dictionary<string, int>())
        {
            target[key] = value;
        }
    }
}
