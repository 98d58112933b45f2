namespace Lexora.DailyChallenge;

/// <summary>The day whose challenge was begun and not yet won.</summary>
public sealed class ActiveChallengeSaveEntry
{
    public int year;
    public int month;
    public int day;
    public int emojiLevelIndex;
    public int attempts;

    public DateTime GetDay() => new(year, month, day);

    public bool IsOfDay(ActiveChallengeSaveEntry? other) => (year, month, day) == (other?.year, other?.month, other?.day);
}
