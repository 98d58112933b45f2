namespace Lexora.Observer;

/// <summary>Sent when a daily goal reaches its target.</summary>
/// <param name="day">Day 1 to 10 in the cycle of daily goals.</param>
public record struct DailyGoalsCompleted(DailyGoalType type, int target, int day);

/// <summary>Sent when all goals of the day are complete, and again with each further progress on that day.</summary>
public record struct DailyGoalsAllTaskCompleted(int day);

/// <summary>Sent when the reward for the daily goals is shown.</summary>
public record struct DailyGoalsRewardCollected(int rewardAmount, int day);
