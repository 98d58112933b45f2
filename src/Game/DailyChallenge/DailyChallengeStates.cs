namespace Lexora.DailyChallenge;

/// <summary>State of a day in the calendar.</summary>
public enum DailyChallengeState
{
    Locked,
    Unlocked,
    Completed,
}

/// <summary>State of the selected day, which determines the text and action of the play button.</summary>
public enum DailyChallengePlayState
{
    Active,
    New_Today,
    New_NotToday,
    Locked,
    Completed,
}

/// <summary>A day in the calendar.</summary>
/// <param name="holiday">Name of the day's holiday, or null.</param>
public sealed record DailyChallengeDayData(string dayKey, DailyChallengeState state, string? holiday);

/// <summary>A month in the calendar.</summary>
public sealed record DailyChallengeMonthData(bool isCompleted, IReadOnlyList<DailyChallengeDayData> days)
{
    public int CompletedDays => days.Count(static day => day.state == DailyChallengeState.Completed);
}
