namespace Vex.Locally.Settings;

/// <summary>A language with its native name. Features with their own texts provide them as translations.</summary>
public sealed record LocallyLanguageData(
    string languageId,
    string languageUI,
    IReadOnlyDictionary<string, string>? languageTranslations = null
);
