/*
 * Rewrites a page address so that it carries exactly one value for each start parameter. The
 * address is split into page, query and fragment, SetParameter edits the two parameter lists, and
 * the pieces are joined again, leaving out an empty query.
 */
namespace PlayableLevel.Feature.Services;

/// <summary>
/// Adds the start parameters to a page's URL: the language to the query, the player's settings to the fragment.
/// </summary>
public static class PlayableLevelUrl
{
    private const string LanguageKey = "language";
    private const string LanguageAliasKey = "lang";
    private const string MusicKey = "music";
    private const string SoundKey = "sound";
    private const string VibrationKey = "vibration";

    /// <summary>
    /// With language "fr" and all settings on, "index.html?lang=de&amp;x=1#music=0" becomes
    /// "index.html?x=1&amp;language=fr#music=1&amp;sound=1&amp;vibration=1". A null or empty
    /// language removes the parameter.
    /// </summary>
    public static string? WithPlayableParameters(string? url, string? language, PlayableLevelPreferences preferences)
    {
        if (string.IsNullOrEmpty(url))
        {
            return url;
        }

        // The fragment is cut off first, because a question mark after the "#" belongs to the
        // fragment and doesn't start a query.
        var (rest, fragment) = SplitAtFirst(url, '#');
        var (page, query) = SplitAtFirst(rest, '?');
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

    /// <summary>Replaces all parameters of this name with one at the end. Null removes them.</summary>
    private static string SetParameter(string parameters, string key, string? value)
    {
        // Names match regardless of case, and a bare name without "=" matches too. The value is
        // inserted as it is, so callers must escape it.
        var others = parameters
            .Split('&', StringSplitOptions.RemoveEmptyEntries)
            .Where(piece => !piece.Split('=', 2)[0].Equals(key, StringComparison.OrdinalIgnoreCase));
        return string.Join('&', value == null ? others : others.Append($"{key}={value}"));
    }

    private static string Flag(bool enabled) => enabled ? "1" : "0";

    /// <summary>
    /// Only the first separator splits; later ones stay in the second part.
    /// </summary>
    private static (string Before, string After) SplitAtFirst(string text, char separator) =>
        text.Split(separator, 2) is [var before, var after] ? (before, after) : (text, "");
}
