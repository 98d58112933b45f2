using System.Text.Json;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Checking;

/// <summary>
/// Checks that players can reach the daily goals in <c>DailyGoalsCollection.json</c> within a few levels, whatever
/// their current level is.
/// </summary>
internal static class GoalRules
{
    /// <summary>Daily goals are checked from this level on.</summary>
    private const int First = 10;

    /// <summary>The minimum time in seconds that a player needs to read and move a word.</summary>
    private const int SecondsPerWord = 4;

    private static readonly Dictionary<string, Func<Level, int>> Goals = new()
    {
        ["levels"] = level => 1,
        ["hardLevels"] = level => level.levelDifficulty == "hard" ? 1 : 0,
        ["categories"] = level => level.themeCount,
        ["pictures"] = level => level.GetPictureCategories().Count,
        ["timeSeconds"] = level => SecondsPerWord * level.GetWords().Count,
    };

    /// <summary>Finds days whose goals take too many levels, or use up as many hints as the reward contains.</summary>
    /// <param name="levels">All levels of the main game, including those that players download.</param>
    /// <param name="lastShipped">The number of the last level that is shipped with the game.</param>
    public static IEnumerable<string> FindViolations(JsonElement settings, IReadOnlyList<Level> levels, int lastShipped)
    {
        foreach (var day in settings.GetProperty("items").EnumerateArray())
        {
            var segment = day.GetProperty("segmentId").GetString();
            var name = $"day {day.GetProperty("day")} of the goals for segment {segment}";
            var max = segment switch
            {
                "1" => 3,
                "3" => 8,
                _ => 5,
            };
            foreach (var (goal, worth) in Goals)
            {
                var target = Number(day, goal);
                var late = Enumerable
                    .Range(First, Math.Max(0, lastShipped - First + 1))
                    .Where(level => level + max - 1 <= levels.Count)
                    .FirstOrDefault(level => levels.Skip(level - 1).Take(max).Sum(worth) < target);
                if (target > 0 && late > 0)
                {
                    yield return $"{name} takes more than {max} levels for {target} {goal}, from level {late} on";
                }
            }

            if (Number(day, "useHints") >= Number(day.GetProperty("parsedRewards"), "hintReward"))
            {
                yield return $"{name} costs as many hints as it gives";
            }
        }
    }

    private static int Number(JsonElement record, string name) =>
        record.TryGetProperty(name, out var number) ? number.GetInt32() : 0;
}
