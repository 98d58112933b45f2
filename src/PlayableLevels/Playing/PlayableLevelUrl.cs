namespace PlayableLevel.Feature.Services;

/// <summary>Gives a page's address what the page has to know at its start: the language as a query, the switches behind the hash sign.</summary>
public static class PlayableLevelUrl
{
    private const string LanguageKey = "language";
    private const string LanguageAliasKey = "lang";
    private const string MusicKey = "music";
    private const string SoundKey = "sound";
    private const string VibrationKey = "vibration";

    public static string? WithPlayableParameters(string? url, string? language, PlayableLevelPreferences preferences)
    {
        if (string.IsNullOrEmpty(url))
        {
            return url;
        }

        var (rest, fragment) = Cut(url, '#');
        var (page, query) = Cut(rest, '?');
        query = SetParameter(query, LanguageAliasKey, null);
        query = SetParameter(
            query,
            LanguageKey,
            string.IsNullOrEmpty(language) ? null : Uri.EscapeDataString(language)
        );
        query = new[] { MusicKey, SoundKey, VibrationKey }.Aggregate(query, static (text, key) =>
            SetParameter(text, key, null)
        );
        fragment = SetParameter(fragment, MusicKey, Flag(preferences.MusicEnabled));
        fragment = SetParameter(fragment, SoundKey, Flag(preferences.SoundEnabled));
        fragment = SetParameter(fragment, VibrationKey, Flag(preferences.VibrationEnabled));
        return page + (query.Length > 0 ? "?" + query : "") + (fragment.Length > 0 ? "#" + fragment : "");
    }

    /// <summary>Puts a parameter at the end, in place of all of its name; none takes it away.</summary>
    private static string SetParameter(string parameters, string key, string? value)
    {
        var others = parameters
            .Split('&', StringSplitOptions.RemoveEmptyEntries)
            .Where(piece => !piece.Split('=', 2)[0].Equals(key, StringComparison.OrdinalIgnoreCase));
        return string.Join('&', value == null ? others : others.Append($"{key}={value}"));
    }

    private static string Flag(bool enabled) => enabled ? "1" : "0";

    private static (string Before, string After) Cut(string text, char mark) =>
        text.Split(mark, 2) is [var before, var after] ? (before, after) : (text, "");
}
