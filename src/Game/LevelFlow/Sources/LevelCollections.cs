namespace Lexora.Configs;

/// <summary>The level packs of one kind, one for each language.</summary>
public abstract class LevelCollections : AbstractConfig
{
    public List<LevelCollectionData> levelCollectionConfigData = [];

    public List<string> AvailableLanguages => [.. levelCollectionConfigData.Select(pack => pack.language)];

    public int AvailableLanguagesCount => levelCollectionConfigData.Count;

    public bool IsLanguageAvailable(string language) => PackOf(language) != null;

    public string GetUrlForLanguage(string language) => PackOf(language)?.baseUrl ?? "";

    public int GetTotalLevelsForLanguage(string language) => PackOf(language)?.totalLevels ?? 0;

    public bool HasLevels(string language) =>
        GetTotalLevelsForLanguage(language) > 0 && !string.IsNullOrWhiteSpace(GetUrlForLanguage(language));

    public override void ApplyJson(string json) => OverwriteList(json, nameof(levelCollectionConfigData));

    private LevelCollectionData? PackOf(string language) =>
        levelCollectionConfigData.Find(pack =>
            string.Equals(pack.language, language, StringComparison.OrdinalIgnoreCase)
        );
}
