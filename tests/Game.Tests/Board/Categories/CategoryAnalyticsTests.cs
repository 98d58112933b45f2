/*
 * Checks the analytics event for a found category in the main game and in a daily challenge, by
 * raising it directly and collecting what passes through the enricher event of Numbers.
 */
using Lexora.Game.Tests.LevelFlow;

namespace Lexora.Game.Tests.Board.Categories;

public sealed class CategoryAnalyticsTests : FlowTest
{
    [Theory]
    [InlineData(GameType.MainGame, "level_type: basic", "add_energy_buys_count: 0;")]
    [InlineData(GameType.DailyChallenge, "level_type: daily_challenge", "dc_level_day: 2026-03-05;")]
    public void Found_category_is_reported_to_analytics(GameType gameType, params string[] received)
    {
        StartGame();
        SaveManager.DailyChallenges!.activeChallenge = new()
        {
            year = 2026,
            month = 3,
            day = 5,
        };
        Game.CurrentGameType = gameType;
        EventManager.Instance.Notify(new LevelSelectedEvent(1, gameType));
        SaveManager.SetCurrentLevelPlayTime(gameType, 12.9f);
        var reports = new List<string>();
        // The added semicolon marks the end of a report, so "add_energy_buys_count: 0;" matches
        // only as the last parameter.
        void Record(string name, EventParameters parameters) => reports.Add($"{name}: {parameters};");
        Numbers.DesignEventEnricher += Record;

        CategoryManager.Instance.RaiseCategoryCompleteAnalyticsEvent(
            BoardCategoryCompleteResult.Normal(0, "FRUIT", "", 3, [], ["FISH", "FRUIT"], ["BIRDS"], true, 8),
            isExtraCategory: false
        );

        // The event outlives the test's list, so the handler is removed again.
        Numbers.DesignEventEnricher -= Record;
        var report = reports.Single(static report => report.StartsWith("level_category_completed: "));
        // Two names in the found list give 2 completed categories. The play time of 12.9 s is cut
        // to 12, and the comma in "playtime: 12," rules out 12.9.
        Assert.All(
            [
                .. received,
                "category_name: FRUIT",
                "categories_total_number: 3",
                "categories_completed_number: 2",
                "words_completed_number: 8",
                "playtime: 12,",
            ],
            part => Assert.Contains(part, report)
        );
    }
}
