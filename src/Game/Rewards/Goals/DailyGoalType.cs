namespace Lexora.DailyGoals;

/// <summary>What a daily task counts.</summary>
public enum DailyGoalType
{
    Levels,
    HardLevels,
    UseHints,
    Categories,
    Pictures,
    TimeSeconds,
}
