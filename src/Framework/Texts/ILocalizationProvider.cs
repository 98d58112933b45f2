namespace Vex.Locally;

/// <summary>Source of the texts in all languages.</summary>
public interface ILocalizationProvider
{
    void Init();

    /// <summary>Returns a text in the given language; null if it doesn't exist.</summary>
    string? GetValue(string languageID, string key);

    bool HasKey(string languageID, string key);

    bool HasLanguage(string languageID);

    IReadOnlyCollection<string> GetAllLanguages();
}
