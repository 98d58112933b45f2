namespace Lexora.DailyGoals;

/// <summary>What a daily goal counts.</summary>
public enum DailyGoalType
{
    Levels,
    HardLevels,
    UseHints,
    Categories,
    Pictures,
    TimeSeconds,
}
