namespace Lexora.Configs;

/// <summary>Whose law holds for the player.</summary>
public enum ConsentRegion
{
    /// <summary>That of the system's region.</summary>
    Auto,
    Eu,
    Us,
    Other,
}

/// <summary>Where the question of who may measure has to be asked.</summary>
public sealed class ConsentSettings : AbstractConfig
{
    public ConsentRegion region;

    /// <summary>The countries in which nobody may measure without a yes.</summary>
    public List<string> euCountries = [];

    public bool IsInEu => region == ConsentRegion.Eu
        || (region == ConsentRegion.Auto && euCountries.Contains(RegionInfo.CurrentRegion.TwoLetterISORegionName));
}
