namespace Lexora.Configs;

/// <summary>The pauses between ad breaks for the levels from one to another, both included.</summary>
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
