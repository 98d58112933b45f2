namespace Lexora.DailyGoals;

/// <summary>The activity that a daily goal counts.</summary>
public enum DailyGoalType
{
    Levels,
    HardLevels,
    UseHints,
    Categories,
    Pictures,
    TimeSeconds,
}
