namespace Lexora.DailyChallenge;

/// <summary>The special days of the year, as the speakers of each language keep them.</summary>
public sealed class HolidayConfigs : AbstractConfig
{
    public List<LanguageHolidayData> LanguageHolidayData = [];

    /// <summary>Address of the sheet in which the table is edited.</summary>
    [Unused]
    public string SheetURL = "";

    /// <summary>The day's name in the language, or in the first one of the table when it lacks that.</summary>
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

    /// <summary>Shown as it stands.</summary>
    public string HolidayLoc = "";
}
