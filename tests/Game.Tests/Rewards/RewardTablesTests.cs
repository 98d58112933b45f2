/*
 * Checks tables of gifts and goals, both as they ship and as they look after remote JSON or
 * spreadsheet text was applied. The first test loads the shipped tables through Shipped and
 * compares them with each other, because levels and IDs in one table have to fit those in another.
 * The other tests build small tables in code, feed them valid and invalid input, and compare the
 * resulting rows, indices or sheet text. Tables react differently to a bad row: milestone gifts
 * drop just that row, while welcome back gifts reject the whole update.
 */
namespace Lexora.Game.Tests.Rewards;

/// <summary>Tests the shipped and remote tables of goals and gifts.</summary>
public sealed class RewardTablesTests
{
    /// <summary>
    /// If GetEditorConfig returns null, the calling test fails with a null reference where it first
    /// uses the table.
    /// </summary>
    private static T Shipped<T>()
        where T : AbstractConfig, new() => ConfigController.GetEditorConfig<T>()!;

    [Fact]
    public void Every_gift_in_the_shipped_tables_has_a_reward()
    {
        var steps = Shipped<ProgressBarGiftCollection>();
        var gifts = Shipped<ProgressBarGiftRewardsCollection>();
        Assert.True(steps.ValidateConfig());

        // Gifts up to the level at which the progress bar appears are never shown, so they need no rewards.
        var firstLevel = Shipped<GameplaySettings>().progressBarGift;
        // Steps of another kind pass without a lookup, so only Reward steps above the first level
        // need an entry in the reward table.
        Assert.All(steps.rewards.Where(step => step.unlockLevel > firstLevel), step =>
            Assert.True(
                step.kind != ProgressBarGiftKind.Reward || gifts.TryGetRewards(step.rewardID, out _),
                $"step {step.rewardID} gives nothing"
            )
        );

        var milestones = Shipped<GiftMilestoneCollection>();
        Assert.All(milestones.milestones, milestone =>
            Assert.Contains(Shipped<GiftMilestoneRewardsCollection>().rewards, gift =>
                gift.milestoneID == milestone.milestoneId
            )
        );

        // Saves store only the IDs of collected gifts. A gift that moves to another level needs a new ID.
        Assert.All(milestones.milestones, static milestone =>
            Assert.Equal(1000 + milestone.level, milestone.milestoneId)
        );

        // The lobby announces the next gift of the progress bar and the next one on the path. Never let it announce two.
        Assert.Equal(steps.rewards[^1].unlockLevel, Shipped<GameplaySettings>().giftLevelMilestone);
        // The comparison is strict, so a milestone at the same level as the last step fails too.
        Assert.All(milestones.milestones, milestone => Assert.True(milestone.level > steps.rewards[^1].unlockLevel));

        // The order of the segments matters here, not just their IDs. Ten days and five segments
        // then give 50 combinations, and one for which GetDaySegment returns null fails when its
        // tasks are read.
        var goals = Shipped<DailyGoalsCollection>().GetSegmentationData();
        Assert.Equal([1, 2, 3, 101, 102], goals.segments.Select(static segment => segment.id));
        Assert.All(
            from day in Enumerable.Range(1, 10)
            from segment in goals.segments
            select goals.GetDaySegment(day, segment.id),
            static day => Assert.InRange(day!.tasks.Count, 2, 3)
        );
    }

    /// <summary>
    /// An invalid level must neither hold back later gifts nor be claimed early. A level of 0, -1
    /// or 10 after 12 falls due together with the gift before it. The gift at 2147483647 is out of
    /// reach, so index 2 follows index 0 directly.
    /// </summary>
    [Theory]
    [InlineData("5 12 20", "0 at 5, 1 at 12, 2 at 20")]
    [InlineData("5 12 20 0", "0 at 5, 1 at 12, 2 at 20, 3 at 20")]
    [InlineData("5 12 -1 20", "0 at 5, 1 at 12, 2 at 12, 3 at 20")]
    [InlineData("5 12 10 20", "0 at 5, 1 at 12, 2 at 12, 3 at 20")]
    [InlineData("5 2147483647 12 20", "0 at 5, 2 at 12, 3 at 20")]
    public void Progress_bar_gift_with_an_invalid_unlock_level_does_not_block_later_gifts(string levels, string taken)
    {
        var steps = new ProgressBarGiftCollection
        {
            rewards =
            [
                .. levels
                    .Split(' ')
                    .Select(static level => new ProgressBarRewardData { unlockLevel = int.Parse(level) }),
            ],
        };
        // -1 means that no gift is claimed yet, which makes index 0 the first candidate.
        var last = -1;
        var found = new List<string>();
        for (var level = 1; level < 30; level++)
        {
            // Several gifts can fall due at one level, so claim until the index is negative. With
            // levels 5, 12, 10 and 20, level 12 yields index 1 and then index 2. Math.Min returns
            // the step if the baseline is at least as high, so a baseline beyond this gift is
            // accepted.
            while (steps.GetFirstEligibleUnclaimedRewardIndex(last, level) is >= 0 and var step)
            {
                // Before this gift is reached, the progress bar must show it as the next one. For players who first see
                // the bar at this level, the gift must count as already collected.
                Assert.Equal(
                    (step, step),
                    (steps.GetNextRewardIndexAfter(last), Math.Min(step, steps.GetBaselineClaimedIndex(level)))
                );
                // The assignment inside the string is what claims the gift. Without it, the loop
                // would ask for the same index forever.
                found.Add($"{last = step} at {level}");
            }
        }

        Assert.Equal(taken, string.Join(", ", found));
    }

    [Fact]
    public void Invalid_rewards_in_a_remote_gift_table_are_skipped()
    {
        // Reward names are matched regardless of case and surrounding spaces, and "hint" counts as
        // Hints. The null row, the unknown type "ad-free", milestone 0 and amount 0 are dropped.
        // Milestone 5 has no other row, so it gets no gift at all.
        var gifts = new GiftMilestoneRewardsCollection();
        gifts.ApplyJson(
            """
            [{ "milestoneId": 4, "rewardType": " NO-ADS ", "amount": 30 }, { "milestoneId": 4, "rewardType": "hint", "amount": 2 }, null,
             { "milestoneId": 4, "rewardType": "ad-free", "amount": 5 }, { "milestoneId": 0, "rewardType": "coins", "amount": 5 }, { "milestoneId": 5, "rewardType": "coins", "amount": 0 }]
            """
        );
        var gift = Assert.Single(gifts.rewards);
        // Ad-free time is multiplied by 60 on conversion, from 30 to 1800, while the sheet data
        // below keeps the 30 of the table.
        Assert.Equal(
            [(RewardType.NoAds, 1800), (RewardType.Hints, 2)],
            gift.rewards.ToConsumableRewards().Select(static reward => (reward.type, reward.amount))
        );
        Assert.Equal("4\tNoAds\t30\n4\tHints\t2", gifts.GetSheetData());

        // Text that isn't JSON keeps the gift that was loaded before.
        gifts.ApplyJson("no table");
        Assert.Single(gifts.rewards);
    }

    [Fact]
    public void Invalid_row_leaves_the_whole_table_of_welcome_back_gifts_unchanged()
    {
        // Rows are sorted by day, and the two rows of day 2 keep their order. A reward type can be
        // a name or a number, and a missing one becomes 0.
        var days = new WelcomeBackCollection();
        days.ApplyJson(
            """[{ "day": 2, "rewardType": "Coins", "amount": 50 }, { "day": 1, "rewardType": 1, "amount": 90 }, { "day": 2, "amount": 1 }]"""
        );
        const string Calendar = "1\t1\t90\n2\t2\t50\n2\t0\t1";
        Assert.Equal(Calendar, days.GetSheetData());

        // The invalid row comes after a valid one for day 1. If rows were applied one at a time,
        // day 1 would show 5 instead of 90.
        foreach (var invalid in new[] { """{ "day": 2, "rewardType": "Gems", "amount": 5 }""", "7" })
        {
            days.ApplyJson($$"""[{ "day": 1, "rewardType": 1, "amount": 5 }, {{invalid}}]""");
            Assert.Equal(Calendar, days.GetSheetData());
        }
    }

    /// <summary>
    /// Only -1 stands for "nothing claimed"; lower values have no next reward. int.MaxValue guards
    /// against an overflow, since adding 1 would wrap to a negative index that passes a check of
    /// the upper bound.
    /// </summary>
    [Theory]
    [InlineData(-5, -1)]
    [InlineData(-1, 0)]
    [InlineData(0, 1)]
    [InlineData(1, -1)]
    [InlineData(2, -1)]
    [InlineData(int.MaxValue, -1)]
    public void Index_of_the_next_progress_bar_reward_is_minus_one_if_there_is_none(int index, int next)
    {
        var steps = new ProgressBarGiftCollection { rewards = [new() { unlockLevel = 5 }, new() { unlockLevel = 12 }] };
        Assert.Equal(next, steps.GetNextRewardIndexAfter(index));
    }

    [Fact]
    public void Remote_daily_goals_table_is_converted_to_goals_and_rewards_for_each_difficulty()
    {
        // Segment 101 comes first in the table but last in the result. 0.745 becomes 74 percent,
        // and a missing percentage becomes 100. The rewards are JSON inside a string; if it can't
        // be parsed, the hint reward is 1.
        var goals = new DailyGoalsCollection();
        goals.ApplyJson(
            """
            [{ "segmentId": "101", "day": 1, "levels": 3, "useHints": 1, "goalsPercent": 0.745, "failToMoveDown": 2, "rewards": "{\"hintReward\":4}" },
             { "segmentId": "2", "day": 1, "timeSeconds": 600, "pictures": 1, "rewards": "broken" }]
            """
        );
        var table = goals.GetSegmentationData();
        Assert.Equal(
            [(2, false, 100), (101, true, 74)],
            table.segments.Select(static segment =>
                (segment.id, segment.isPaid, segment.percentCompleteToCountAsComplete)
            )
        );
        Assert.Equal((4, 1), (table.GetDaySegment(1, 101)!.hintReward, table.GetDaySegment(1, 2)!.hintReward));
        Assert.Equal(
            [DailyGoalType.TimeSeconds, DailyGoalType.Pictures],
            table.GetDaySegment(1, 2)!.tasks.Select(static task => task.type)
        );
    }

    [Fact]
    public void Daily_goals_can_be_parsed_from_spreadsheet_text()
    {
        // The cells below a heading belong to the segments in turn: "Seg. 1" becomes ID 1 and
        // "Paid 1" becomes 101. So "0" leaves segment 1 without limits, and "2 / 3" gives segment
        // 101 two failed and three completed days.
        var table = new DailyGoalsSegmentationData();
        Assert.False(DailyGoalsSegmentationParser.Apply("nothing of it", table));
        Assert.True(
            DailyGoalsSegmentationParser.Apply(
                """
                Goals, draft
                Seg. 1
                Paid 1
                Fail/Completes
                0
                → 2 / 3
                Goal % complete
                80 %
                all
                Reward (Hint)
                1
                2
                Daily Goals List
                1
                Levels 3, Hard 1, Hints 2, Reward 2
                Time 600
                2
                Pictures 2
                """,
                table
            )
        );
        Assert.Equal(
            [(1, 0, 0, 80), (101, 2, 3, 100)],
            table.segments.Select(static rule =>
                (rule.id, rule.failDaysToDown, rule.completeDaysToUp, rule.percentCompleteToCountAsComplete)
            )
        );
        // "Reward 2" in the same cell is not a goal, so three tasks remain.
        Assert.Equal(
            [new(DailyGoalType.Levels, 3), new(DailyGoalType.HardLevels, 1), new(DailyGoalType.UseHints, 2)],
            table.GetDaySegment(1, 1)!.tasks
        );
        // The text lists only two days, but the table is filled up to ten.
        Assert.Equal(
            (2, 10, 2),
            (table.GetDaySegment(1, 101)!.hintReward, table.days.Count, table.GetDaySegment(2, 1)!.tasks[0].target)
        );
    }
}
