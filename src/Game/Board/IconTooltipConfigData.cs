namespace Lexora.Configs;

/// <summary>Source of the tooltips in one language.</summary>
public sealed class IconTooltipConfigData
{
    public string languageCode = "";

    /// <summary>Nobody reads it.</summary>
    public string baseUrl = "";
}
