namespace Lexora.DailyChallenge;

/// <summary>The day whose challenge has been started but not completed.</summary>
public sealed class ActiveChallengeSaveEntry
{
    public int year;
    public int month;
    public int day;
    public int emojiLevelIndex;

    [Unused]
    public int attempts;

    /// <summary>Whether the date is valid. A damaged save can contain any numbers.</summary>
    public bool IsValid =>
        year is > 0 and < 10000 && month is > 0 and <= 12 && day > 0 && day <= DateTime.DaysInMonth(year, month);

    public DateTime GetDay() => new(year, month, day);

    /// <summary>
    /// Whether this day's challenge was started after that of another day. Compares their level numbers, which increase
    /// with each day that is started.
    /// </summary>
    public bool IsStartedAfter(ActiveChallengeSaveEntry? other) =>
        other == null
        || (
            (year, month, day) != (other.year, other.month, other.day)
            && (emojiLevelIndex, year, month, day).CompareTo(
                (other.emojiLevelIndex, other.year, other.month, other.day)
            ) > 0
        );
}
