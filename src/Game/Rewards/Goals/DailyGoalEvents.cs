namespace Lexora.Observer;

/// <summary>One of the day's tasks has reached its target.</summary>
/// <param name="day">The day's place, 1 to 10, in the cycle of the daily goals.</param>
public record struct DailyGoalsCompleted(DailyGoalType type, int target, int day);

/// <summary>Every task of the day is complete. Comes again with each later progress of that day.</summary>
public record struct DailyGoalsAllTaskCompleted(int day);

/// <summary>The reward of the day was collected.</summary>
public record struct DailyGoalsRewardCollected(int rewardAmount, int day);
