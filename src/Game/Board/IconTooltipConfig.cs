namespace Lexora.Configs;

/// <summary>The tooltips that say what a picture on a tile shows.</summary>
public sealed class IconTooltipConfig : AbstractConfig
{
    public bool Enabled = true;

    [Unused]
    public List<IconTooltipConfigData> iconTooltipConfigData = [];

    /// <summary>Seconds that a tooltip stays.</summary>
    public float time = 4;

    public List<string> availableLanguages = [];

    public string GetUrlForLanguage(string languageCode) =>
        iconTooltipConfigData.Find(entry => entry.languageCode == languageCode)?.baseUrl ?? "";

    public bool IsLanguageAvailable(string languageCode) => availableLanguages.Contains(languageCode);
}
