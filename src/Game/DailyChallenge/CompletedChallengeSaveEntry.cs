namespace Lexora.DailyChallenge;

/// <summary>A day whose challenge has been completed.</summary>
public sealed record CompletedChallengeSaveEntry
{
    public int year;
    public int month;
    public int day;
}
