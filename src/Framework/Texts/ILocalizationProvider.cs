namespace Vex.Locally;

/// <summary>Where the texts of all languages come from.</summary>
public interface ILocalizationProvider
{
    void Init();

    /// <summary>The text of a key in a language, if there is one.</summary>
    string? GetValue(string languageID, string key);

    bool HasKey(string languageID, string key);

    bool HasLanguage(string languageID);

    IReadOnlyCollection<string> GetAllLanguages();
}
