namespace Lexora.DailyChallenge;

/// <summary>A month whose trophy was collected.</summary>
public sealed record CollectedMonthlySaveEntry
{
    public int year;
    public int month;
}
