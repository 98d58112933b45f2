namespace Lexora.DailyChallenge;

/// <summary>Holidays for each language.</summary>
public sealed class HolidayConfigs : AbstractConfig
{
    public List<LanguageHolidayData> LanguageHolidayData = [];

    /// <summary>Address of the spreadsheet in which the holidays are edited.</summary>
    [Unused]
    public string SheetURL = "";

    /// <summary>
    /// Returns the name of a holiday, or null. Languages without holidays use those of the first language in the list.
    /// </summary>
    public string? GetHoliday(string languageCode, int month, int day) =>
        (LanguageHolidayData.Find(entry => entry.LanguageCode == languageCode) ?? LanguageHolidayData.FirstOrDefault())
            ?.Months.Find(entry => entry.Month == month)
            ?.Holidays.Find(entry => entry.Day == day)
            ?.HolidayLoc;
}

public sealed class LanguageHolidayData
{
    public string LanguageCode = "";
    public List<MonthData> Months = [];
}

public sealed class MonthData
{
    public int Month;
    public List<HolidayData> Holidays = [];
}

public sealed class HolidayData
{
    public int Day;

    /// <summary>Name of the holiday, as shown to the player.</summary>
    public string HolidayLoc = "";
}
