namespace Lexora.Configs;

/// <summary>Times between ad breaks for an inclusive range of levels, by level type.</summary>
public sealed class AdBreakTimeoutRange
{
    public int FromLevel;
    public int ToLevel;
    public TimeoutPair? Normal;
    public TimeoutPair? Hard;
    public TimeoutPair? Emoji;
    public TimeoutPair? Colored;
    public TimeoutPair? DailyChallenge;
    public TimeoutPair? Themed;
}
