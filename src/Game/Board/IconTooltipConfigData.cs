namespace Lexora.Configs;

/// <summary>Download URL of the picture tooltips for one language.</summary>
public sealed class IconTooltipConfigData
{
    public string languageCode = "";

    [Unused]
    public string baseUrl = "";
}
