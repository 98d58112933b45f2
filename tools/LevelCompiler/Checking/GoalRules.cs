using System.Text.Json;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Checking;

/// <summary>Whether the goals of a day, from <c>DailyGoalsCollection.json</c>, fit a quarter of an hour wherever the player is.</summary>
internal static class GoalRules
{
    /// <summary>Who has goals has won so many levels.</summary>
    private const int First = 10;

    /// <summary>Nobody reads and moves a word in less time.</summary>
    private const int SecondsAWord = 4;

    private static readonly Dictionary<string, Func<Level, int>> Goals = new()
    {
        ["levels"] = level => 1,
        ["hardLevels"] = level => level.levelDifficulty == "hard" ? 1 : 0,
        ["categories"] = level => level.themeCount,
        ["pictures"] = level => level.GetPictureCategories().Count,
        ["timeSeconds"] = level => SecondsAWord * level.GetWords().Count,
    };

    /// <summary>The days on which players have to play for too long, or get no more hints than they must use.</summary>
    /// <param name="levels">The main game's, with those that come after the summit.</param>
    public static IEnumerable<string> FindViolations(JsonElement settings, IReadOnlyList<Level> levels, int summit)
    {
        foreach (var day in settings.GetProperty("items").EnumerateArray())
        {
            var (segment, name) = (
                day.GetProperty("segmentId").GetString(),
                $"day {day.GetProperty("day")} of the goals for players of kind {day.GetProperty("segmentId")}"
            );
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
                    .Range(First, Math.Max(0, summit - First + 1))
                    .Where(level => level + max - 1 <= levels.Count)
                    .FirstOrDefault(level => levels.Skip(level - 1).Take(max).Sum(worth) < target);
                if (target > 0 && late > 0)
                {
                    yield return $"{name} takes more than {max} levels for {target} {goal}, from level {late} on";
                }
            }

            if (Number(day, "useHints") >= Number(day.GetProperty("parsedRewards"), "hintReward"))
            {
                yield return $"{name} costs as many hints as it brings";
            }
        }
    }

    private static int Number(JsonElement record, string name) =>
        record.TryGetProperty(name, out var number) ? number.GetInt32() : 0;
}
