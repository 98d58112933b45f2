/*
 * Checks the log line that is written for a found category in the main game and in a daily
 * challenge.
 */
using Lexora.Game.Tests.LevelFlow;

namespace Lexora.Game.Tests.Board.Categories;

public sealed class CategoryReportTests : FlowTest
{
    /// <summary>
    /// The closing brace pins the day to the end of the line: it is empty in the main game and
    /// 2026-03-05 in the challenge.
    /// </summary>
    [Theory]
    [InlineData(GameType.MainGame, "levelType = basic", "dcLevelDay =  }")]
    [InlineData(GameType.DailyChallenge, "levelType = daily_challenge", "dcLevelDay = 2026-03-05 }")]
    public void Analytics_learns_of_a_found_category(GameType gameType, params string[] told)
    {
        StartGame();
        SaveManager.DailyChallenges!.activeChallenge = new() { year = 2026, month = 3, day = 5 };
        Game.CurrentGameType = gameType;
        EventManager.Instance.Notify(new LevelSelectedEvent(1, gameType));
        SaveManager.SetCurrentLevelPlayTime(gameType, 12.9f);
        var lines = new List<string>();
        void Listen(LogLevel level, string line) => lines.Add(line);
        // Log.Written is shared, so the handler is attached only around the call.
        Log.Written += Listen;

        CategoryManager.Instance.RaiseCategoryCompleteAnalyticsEvent(
            BoardCategoryCompleteResult.Normal(0, "FRUIT", "", 3, [], ["FISH", "FRUIT"], ["BIRDS"], true, 8), isExtraCategory: false);

        Log.Written -= Listen;
        var report = lines.Single(line => line.Contains("LevelCategoryCompleted"));
        // The play time of 12.9 s must appear as 12, without rounding up. The comma excludes
        // "12.9".
        Assert.All(
            [.. told, "categoryName = FRUIT", "categoriesTotalNumber = 3", "categoriesCompletedNumber = 2", "wordsCompletedNumber = 8", "playtime = 12,"],
            part => Assert.Contains(part, report));
    }
}
