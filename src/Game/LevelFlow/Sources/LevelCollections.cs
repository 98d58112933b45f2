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

    public bool HasLevels(string language) => GetTotalLevelsForLanguage(language) > 0 && !string.IsNullOrWhiteSpace(GetUrlForLanguage(language));

    /// <summary>Takes the record, its bare list, or either of them wrapped in a JSON text.</summary>
    public override void ApplyJson(string json)
    {
        if (string.IsNullOrEmpty(json))
        {
            return;
        }

        json = Unwrapped(json.Trim());
        base.ApplyJson(json.StartsWith('[') ? $$"""{"{{nameof(levelCollectionConfigData)}}":{{json}}}""" : json);
    }

    private static string Unwrapped(string json)
    {
        try
        {
            if (json.StartsWith('"') && JsonSerializer.Deserialize<string>(json) is { Length: > 0 } inner)
            {
                return inner.Trim();
            }
        }
        catch (JsonException)
        {
            // Then the text is what it seems to be, and reading the record names what is wrong with it.
        }

        return json;
    }

    private LevelCollectionData? PackOf(string language) => levelCollectionConfigData.Find(
        pack => string.Equals(pack.language, language, StringComparison.OrdinalIgnoreCase));
}
