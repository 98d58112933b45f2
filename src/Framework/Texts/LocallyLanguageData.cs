namespace Vex.Locally.Settings;

/// <summary>A language with its ID and its native name.</summary>
/// <param name="languageTranslations">The texts of a feature that has its own texts, by key. Otherwise null.</param>
public sealed record LocallyLanguageData(
    string languageId,
    string languageUI,
    IReadOnlyDictionary<string, string>? languageTranslations = null
);
