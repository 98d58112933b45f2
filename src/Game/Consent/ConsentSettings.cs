namespace Lexora.Configs;

/// <summary>The region whose privacy law applies to the player.</summary>
public enum ConsentRegion
{
    /// <summary>Detect the region from the system's settings.</summary>
    Auto,
    Eu,
    Us,
    Other,
}

/// <summary>Failures of the consent platform that can be simulated.</summary>
public enum ConsentFault
{
    None,

    /// <summary>Initialization reports an error.</summary>
    FailsToStart,

    /// <summary>Initialization never completes.</summary>
    NeverStarts,

    /// <summary>The request for the consent string never completes.</summary>
    KeepsString,
}

/// <summary>A purpose, feature or vendor that the player can allow or refuse.</summary>
public sealed class ConsentSubject
{
    public int id;
    public string name = "";
}

/// <summary>
/// Settings of the consent platform: where and for what the player must be asked for consent, and simulated failures.
/// </summary>
public sealed class ConsentSettings : AbstractConfig
{
    public ConsentRegion region;

    /// <summary>Codes of the countries in which the use of data requires consent.</summary>
    public List<string> euCountries = [];

    /// <summary>
    /// Names of the time zones in <see cref="euCountries"/>, or prefixes that several of them share, such as "Europe/".
    /// </summary>
    public List<string> euTimeZones = [];

    public List<ConsentSubject> purposes = [];
    public List<ConsentSubject> specialFeatures = [];
    public List<ConsentSubject> vendors = [];
    public List<ConsentSubject> adTechProviders = [];

    /// <summary>Whether the device limits ad tracking by advertising ID.</summary>
    public bool isAdTrackingLimited;

    public ConsentFault fault;

    /// <summary>Number of simulated initialization failures per session. All later attempts succeed.</summary>
    public int faultyStarts = int.MaxValue;

    /// <summary>
    /// Whether EU rules apply. Also true if the country is unknown, or if only the time zone is in the EU, because
    /// asking for consent unnecessarily does no harm.
    /// </summary>
    public bool IsInEu =>
        region == ConsentRegion.Eu
        || (
            region == ConsentRegion.Auto
            && (Country.Length == 0 || euCountries.Contains(Country) || euTimeZones.Exists(TimeZone.StartsWith))
        );

    /// <summary>The player's two-letter country code, or an empty string if it is unknown.</summary>
    public string Country =>
        region switch
        {
            ConsentRegion.Us => "US",
            ConsentRegion.Auto
                when RegionInfo.CurrentRegion.TwoLetterISORegionName is { Length: 2 } country and not NoCountry =>
                country,
            _ => "",
        };

    private static string TimeZone =>
        TimeZoneInfo.TryConvertWindowsIdToIanaId(TimeZoneInfo.Local.Id, out var name) ? name : TimeZoneInfo.Local.Id;

    /// <summary>The region code that systems without a region report.</summary>
    private const string NoCountry = "IV";

    /// <summary>Ignores remote settings, because they must not change which law applies.</summary>
    public override void ApplyJson(string json) { }
}
