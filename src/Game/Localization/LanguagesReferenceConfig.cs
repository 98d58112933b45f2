/*
 * Lists the languages on offer and finds one by its code; until other data is loaded, the list
 * holds English alone.
 */
namespace Lexora.Configs;

/// <summary>The languages that players can choose, in display order.</summary>
public sealed class LanguagesReferenceConfig : AbstractConfig
{
    public List<LanguageData> languages =
    [
        new()
        {
            code = "en",
            name = "English",
            flag = "🇬🇧",
        },
    ];

    /// <summary>
    /// Null means that nothing is missing: one language with a code is enough.
    /// </summary>
    public override string? MissingRequirement =>
        languages.Exists(static language => language.code.Length > 0) ? null : "languages";

    /// <summary>
    /// Ignores case, returns the first match and gives null for an unknown code.
    /// </summary>
    public LanguageData? GetLanguageData(string code) =>
        languages.Find(language => string.Equals(language.code, code, StringComparison.OrdinalIgnoreCase));

    [Unused]
    public string? GetLanguageName(string code) => GetLanguageData(code)?.name;
}
