/*
 * Holds the level collections by language and answers questions about them through FindCollection,
 * which ignores case and takes the first match. An unknown language yields an empty URL and 0
 * levels instead of an exception.
 */
namespace Lexora.Configs;

/// <summary>Base class for level collections with one entry per language.</summary>
public abstract class LevelCollections : AbstractConfig
{
    public List<LevelCollectionData> levelCollectionConfigData = [];

    [Unused]
    public List<string> AvailableLanguages => [.. levelCollectionConfigData.Select(pack => pack.language)];

    public int AvailableLanguagesCount => levelCollectionConfigData.Count;

    [Unused]
    public bool IsLanguageAvailable(string language) => FindCollection(language) != null;

    public string GetUrlForLanguage(string language) => FindCollection(language)?.baseUrl ?? "";

    public int GetTotalLevelsForLanguage(string language) => FindCollection(language)?.totalLevels ?? 0;

    /// <summary>
    /// An entry counts only with both a positive level count and a URL, so an unknown language
    /// gives false.
    /// </summary>
    public bool HasLevels(string language) =>
        GetTotalLevelsForLanguage(language) > 0 && !string.IsNullOrWhiteSpace(GetUrlForLanguage(language));

    public override void ApplyJson(string json) => OverwriteList(json, nameof(levelCollectionConfigData));

    private LevelCollectionData? FindCollection(string language) =>
        levelCollectionConfigData.Find(pack =>
            string.Equals(pack.language, language, StringComparison.OrdinalIgnoreCase)
        );
}
