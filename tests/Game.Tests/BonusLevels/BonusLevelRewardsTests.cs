/*
 * Checks how the reward list of a bonus level is parsed and which bonus level is offered next.
 * Both are tested directly on their data classes, without a running game.
 */
namespace Lexora.Game.Tests.BonusLevels;

public sealed class BonusLevelRewardsTests
{
    public BonusLevelRewardsTests() => Log.WritesToConsole = false;

    /// <summary>
    /// Ad-free time is given in minutes and reported in seconds: 30 becomes 1800. "Coins" and
    /// "Coin" are added up, 50 + 25 = 75, but lower-case "coins" is rejected. Text that can't be
    /// parsed gives an empty list instead of an exception.
    /// </summary>
    [Theory]
    [InlineData(
        """[{"itemId":"Coins","amount":100},{"itemId":"NoAds","amount":30}]""",
        """{"coins":100,"no_ads":1800}"""
    )]
    [InlineData(
        """[{"itemId":"Coins","amount":50},{"itemId":"Hint","amount":2},{"itemId":"Coin","amount":25}]""",
        """{"coins":75,"hint":2}"""
    )]
    [InlineData(
        """[{"itemId":"coins","amount":5},{"itemId":"Gems","amount":5},{"itemId":"Hints","amount":0},null]""",
        ""
    )]
    [InlineData(" ", "")]
    [InlineData("null", "")]
    [InlineData("much", "")]
    public void Bonus_level_reward_list_skips_invalid_entries(string text, string rewards) =>
        Assert.Equal(rewards, BonusLevelRewards.ToAnalyticsJson(BonusLevelRewards.Parse(text)));

    [Fact]
    public void Next_bonus_level_is_the_first_unused_one_at_or_after_the_players_level()
    {
        // The entries are out of order on purpose, as the result must depend on MainLevelIndex.
        // The first one has no Id and is passed over even for a player at its level 5.
        var collection = new BonusLevelsCollection([
            new() { MainLevelIndex = 5, LevelName = "endless" },
            new()
            {
                Id = "c",
                MainLevelIndex = 30,
                LevelName = "x",
            },
            new()
            {
                Id = "a",
                MainLevelIndex = 10,
                LevelName = "x",
            },
            new()
            {
                Id = "b",
                MainLevelIndex = 20,
                LevelName = "y",
            },
        ]);
        Assert.Equal("a", collection.GetNextBonusLevel(5, null)?.Id);
        Assert.Equal("b", collection.GetNextBonusLevel(15, null)?.Id);
        // The callback tells which ids are used up, so the search goes on from b to c.
        Assert.Equal("c", collection.GetNextBonusLevel(15, static id => id == "b")?.Id);
        Assert.Null(collection.GetNextBonusLevel(31, null));
        // Level 30 of c lies ahead as well, but c has the same LevelName as a and isn't listed.
        Assert.Equal(["a", "b"], collection.GetUpcomingBonusLevels(10, 3, null).Select(static level => level.Id));
    }
}
