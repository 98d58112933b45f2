namespace Lexora.Configs;

/// <summary>Where the tooltips of one language come from.</summary>
public sealed class IconTooltipConfigData
{
    public string languageCode = "";

    [Unused]
    public string baseUrl = "";
}
