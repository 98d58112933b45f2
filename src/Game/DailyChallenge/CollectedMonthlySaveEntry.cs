namespace Lexora.DailyChallenge;

/// <summary>A month whose trophy has been collected.</summary>
public sealed record CollectedMonthlySaveEntry
{
    public int year;
    public int month;
}
