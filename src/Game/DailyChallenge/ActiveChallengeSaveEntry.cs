namespace Lexora.DailyChallenge;

/// <summary>The day whose challenge was begun and not yet won.</summary>
public sealed class ActiveChallengeSaveEntry
{
    public int year;
    public int month;
    public int day;
    public int emojiLevelIndex;

    [Unused]
    public int attempts;

    /// <summary>Whether there is such a day. A damaged record may name any.</summary>
    public bool IsValid =>
        year is > 0 and < 10000 && month is > 0 and <= 12 && day > 0 && day <= DateTime.DaysInMonth(year, month);

    public DateTime GetDay() => new(year, month, day);

    /// <summary>Each begun day takes the next level.</summary>
    public bool IsStartedAfter(ActiveChallengeSaveEntry? other) =>
        other == null
        || (
            (year, month, day) != (other.year, other.month, other.day)
            && (emojiLevelIndex, year, month, day).CompareTo(
                (other.emojiLevelIndex, other.year, other.month, other.day)
            ) > 0
        );
}
