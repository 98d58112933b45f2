namespace Vex.Locally.Settings;

/// <summary>Texts of a single feature. They can be loaded later than the other texts of the game.</summary>
public sealed class LocallyAddressable : LocallyLanguages
{
    /// <summary>The feature's texts in the selected language; null before initialization.</summary>
    public IReadOnlyDictionary<string, string>? Translations { get; set; }

    public override void Init()
    {
        base.Init();
        InitLanguage(Locally.SelectedLanguage);
    }

    public void InitLanguage(string selectedLanguage)
    {
        if (GetLocallyLanguageData(selectedLanguage) is not { } language)
        {
            Log.Error($"[Locally] : Language data in settings is null. LanguageId:{selectedLanguage})");
        }
        else if (language.languageTranslations == null)
        {
            Log.Error("[Locally] : Translation text asset is null.");
        }
        else
        {
            Translations = language.languageTranslations;
        }
    }
}
