namespace OrreryGames.Utils;

/// <summary>Maps that take in others.</summary>
public static class DictionaryExtensions
{
    /// <summary>Writes every entry over the target's.</summary>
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
