namespace Lexora.Configs;

/// <summary>Where the tooltips of one language come from.</summary>
public sealed class IconTooltipConfigData
{
    public string languageCode = "";

    /// <summary>Nobody reads it.</summary>
    public string baseUrl = "";
}
