namespace Vex.Locally.Settings;

/// <summary>A language with its own name for itself, and its texts by key where they are not the game's own.</summary>
public sealed record LocallyLanguageData(
    string languageId,
    string languageUI,
    IReadOnlyDictionary<string, string>? languageTranslations = null
);
