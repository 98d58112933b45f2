namespace Lexora.Configs;

/// <summary>Settings of the tooltips that explain the picture on a tile.</summary>
public sealed class IconTooltipConfig : AbstractConfig
{
    public bool Enabled = true;

    [Unused]
    public List<IconTooltipConfigData> iconTooltipConfigData = [];

    /// <summary>Display time of a tooltip in seconds.</summary>
    public float time = 4;

    public List<string> availableLanguages = [];

    [Unused]
    public string GetUrlForLanguage(string languageCode) =>
        iconTooltipConfigData.Find(entry => entry.languageCode == languageCode)?.baseUrl ?? "";

    public bool IsLanguageAvailable(string languageCode) => availableLanguages.Contains(languageCode);
}
