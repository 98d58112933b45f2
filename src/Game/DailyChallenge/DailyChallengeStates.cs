namespace Lexora.DailyChallenge;

/// <summary>What a day of the calendar is to the player.</summary>
public enum DailyChallengeState
{
    Locked,
    Unlocked,
    Completed,
}

/// <summary>What the play button does for the chosen day.</summary>
public enum DailyChallengePlayState
{
    Active,
    New_Today,
    New_NotToday,
    Locked,
    Completed,
}

/// <summary>One day of the calendar.</summary>
/// <param name="holiday">Its name, if it is a special one.</param>
public sealed record DailyChallengeDayData(string dayKey, DailyChallengeState state, string? holiday);

/// <summary>One month of the calendar.</summary>
public sealed record DailyChallengeMonthData(bool isCompleted, IReadOnlyList<DailyChallengeDayData> days)
{
    public int CompletedDays => days.Count(static day => day.state == DailyChallengeState.Completed);
}
