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

/// <summary>What the consent platform can be told to do wrong.</summary>
public enum ConsentFault
{
    None,

    /// <summary>It answers that it can't start.</summary>
    FailsToStart,

    /// <summary>It never says that it has started.</summary>
    NeverStarts,

    /// <summary>It never hands out the text that says in short what the player allows.</summary>
    KeepsString,
}

/// <summary>Somebody or something that the player can allow or refuse.</summary>
public sealed class ConsentSubject
{
    public int id;
    public string name = "";
}

/// <summary>Where the question of who may use data has to be asked, and for what.</summary>
public sealed class ConsentSettings : AbstractConfig
{
    public ConsentRegion region;

    /// <summary>The countries in which nobody may measure without a yes.</summary>
    public List<string> euCountries = [];

    /// <summary>How the names of the time zones begin in which they lie.</summary>
    public List<string> euTimeZones = [];

    public List<ConsentSubject> purposes = [];
    public List<ConsentSubject> specialFeatures = [];
    public List<ConsentSubject> vendors = [];
    public List<ConsentSubject> adTechProviders = [];

    /// <summary>Whether the device wants no adverts that follow the player by its advertising ID.</summary>
    public bool isAdTrackingLimited;

    public ConsentFault fault;

    /// <summary>How many starts of one run have the fault.</summary>
    public int faultyStarts = int.MaxValue;

    /// <summary>A place that can't be told might be in the EU, and so might a traveller's or a foreigner's machine: asking there does no harm.</summary>
    public bool IsInEu =>
        region == ConsentRegion.Eu
        || (
            region == ConsentRegion.Auto
            && (Country.Length == 0 || euCountries.Contains(Country) || euTimeZones.Exists(TimeZone.StartsWith))
        );

    /// <summary>The two letters of the player's country; empty when nobody knows it.</summary>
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

    /// <summary>What a system without any region says.</summary>
    private const string NoCountry = "IV";

    /// <summary>Whose law holds is nothing that can be changed from afar.</summary>
    public override void ApplyJson(string json) { }
}
