namespace Lexora.Configs;

/// <summary>Source of the tooltips in one language.</summary>
public sealed class IconTooltipConfigData
{
    public string languageCode = "";

    [Unused]
    public string baseUrl = "";
}
