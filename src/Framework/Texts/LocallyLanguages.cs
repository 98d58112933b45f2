namespace Vex.Locally.Settings;

/// <summary>A list of languages that can be looked up by ID.</summary>
public abstract class LocallyLanguages
{
    private readonly Dictionary<string, LocallyLanguageData> locallyLanguageDataDict = [];

    public List<LocallyLanguageData> LocallyLanguageDataList { get; init; } = [];

    /// <summary>Languages that are never selected automatically, only by the player.</summary>
    public List<string> BlockedLanguagesList { get; init; } = [];

    public virtual void Init()
    {
        locallyLanguageDataDict.Clear();
        foreach (var language in LocallyLanguageDataList)
        {
            if (!locallyLanguageDataDict.TryAdd(language.languageId, language))
            {
                Log.Error($"[Locally] : Language id is repeated in language data. LanguageId:{language.languageId}");
            }
        }
    }

    public LocallyLanguageData? GetLocallyLanguageData(string id) => locallyLanguageDataDict.GetValueOrDefault(id);

    public bool IsLanguageBlocked(string id) => BlockedLanguagesList.Contains(id);
}
