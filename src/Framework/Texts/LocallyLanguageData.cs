namespace Vex.Locally.Settings;

/// <summary>
/// A language with its ID and its native name. The translations are only set for features that have their own texts.
/// </summary>
public sealed record LocallyLanguageData(
    string languageId,
    string languageUI,
    IReadOnlyDictionary<string, string>? languageTranslations = null
);
