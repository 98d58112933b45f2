using System.Text.Json.Nodes;

namespace Lexora.Game.Tests.Save;

/// <summary>What is left when two copies of a player's progress meet.</summary>
public class MergeTests
{
    [Fact]
    public void The_better_of_both_copies_stays()
    {
        var mine = new CloudSaveConfigs { currentLevel = 9, saveVersion = 3 };
        mine.playerInventoryData = new() { hints = 4, coins = 30 };
        mine.purchaseStatistics = new() { lastTransactionId = "T1", lastPurchasedCurrencyCode = "EUR" };
        mine.ftueStatus.isHintCompleted = true;
        var other = new CloudSaveConfigs { currentLevel = 7, saveVersion = 0 };
        other.playerInventoryData = new()
        {
            hints = 10,
            coins = 12,
            hintAdsAvailable = 2,
        };
        other.purchaseStatistics = new() { lastPurchasedCurrencyCode = "USD" };
        other.ftueStatus.isMergeCompleted = true;

        Assert.False(mine.MergeFrom(other, false));

        Assert.Equal((9, 3, 3), (mine.currentLevel, mine.saveVersion, other.saveVersion));
        Assert.Equal(
            (10, 30, 2),
            (mine.playerInventoryData.hints, mine.playerInventoryData.coins, mine.playerInventoryData.hintAdsAvailable)
        );
        Assert.Equal(
            ("T1", "USD"),
            (mine.purchaseStatistics.lastTransactionId, mine.purchaseStatistics.lastPurchasedCurrencyCode)
        );
        Assert.True(mine.ftueStatus is { isHintCompleted: true, isMergeCompleted: true, isIntroCompleted: false });

        other.currentLevel = 10;
        Assert.True(mine.MergeFrom(other, false));
        Assert.Equal(10, mine.currentLevel);
    }

    [Fact]
    public void A_record_can_meet_itself_and_the_records_that_it_shares()
    {
        var (cloud, local) = (new CloudSaveConfigs(), new LocalSaveConfigs());
        cloud.playerStatistics.winStreaksThreshold.Add(5);
        cloud.giftMilestone.claimedMilestoneIds.Add(1);
        cloud.adGrace.rewardedAdWatchTimestampsUnix.Add(99);
        cloud.dailyChallenges.completedChallenges.Add(
            new()
            {
                year = 2026,
                month = 1,
                day = 5,
            }
        );
        cloud.holidayOffer.offerStates.Add(
            new()
            {
                offerId = "winter",
                lastSessionDayKeyUtc = "2026-01-05",
                sessionsTodayCount = 2,
            }
        );
        local.MergeFrom(cloud, false);
        var text = cloud.GetJson();

        cloud.MergeFrom(local, false);
        cloud.MergeFrom(cloud, false);
        local.MergeFrom(cloud, false);

        Assert.Equal(text, cloud.GetJson());
        cloud.playerInventoryData.coins = 50;
        Assert.Equal(50, local.playerInventoryData.coins);
    }

    [Fact]
    public void The_device_keeps_its_boards_when_the_cloud_answers()
    {
        var local = new LocalSaveConfigs
        {
            boardState = { level = 4 },
            settingsState = { musicEnabled = false },
            userId = "U",
        };
        Assert.True(local.MergeFrom(new CloudSaveConfigs { currentLevel = 8 }, true));
        Assert.Equal(
            (4, false, "U", 8),
            (local.boardState.level, local.settingsState.musicEnabled, local.userId, local.currentLevel)
        );
    }

    [Theory]
    [InlineData("a5 b2", "a4 b2", 30, 7)] // an old copy
    [InlineData("a5 b2", "a5 b2", 30, 7)]
    [InlineData("a5 b2", "a5 b3", 90, 2)] // one that knows all that is known here
    [InlineData("a5", "a5 c1", 90, 2)]
    [InlineData("a5 b2", "a4 b3", 90, 7)] // each knows of something else
    [InlineData("a5 c1", "a5 b1", 90, 7)]
    [InlineData("", "a5", 90, 7)] // one can't tell
    [InlineData("a5", "", 90, 7)]
    public void What_was_spent_does_not_come_back_from_an_old_copy(string mine, string other, int coins, int hints)
    {
        var merged = new PlayerInventoryData
        {
            coins = 30,
            hints = 7,
            changes = Read(mine),
        }.Merge(
            new()
            {
                coins = 90,
                hints = 2,
                changes = Read(other),
            }
        );
        Assert.Equal((coins, hints), (merged.coins, merged.hints));
        Assert.All(Read(mine).Concat(Read(other)), change => Assert.True(merged.changes[change.Key] >= change.Value));

        static Dictionary<string, long> Read(string changes) =>
            changes
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .ToDictionary(static change => change[..1], static change => long.Parse(change[1..]));
    }

    [Theory]
    [InlineData("O1:500", "O2:500", 0, 0, 1100)] // each has bought something
    [InlineData("O1:500", "O1:500", 0, 0, 600)] // both were given the same order
    [InlineData("O1:500", "", 0, 60, 540)] // one has bought and the other spent
    [InlineData("", "", 100, 100, 0)] // both have spent the same ones
    public void What_was_bought_and_spent_counts_exactly(
        string bought,
        string otherBought,
        int spent,
        int otherSpent,
        int coins
    )
    {
        var (mine, other) = (Copy("a", bought, spent), Copy("b", otherBought, otherSpent));
        Assert.Equal(coins, mine.Merge(other).coins);
        Assert.Equal(coins, other.Merge(mine).coins);
        Assert.Equal(coins, mine.Merge(Copy("b", otherBought, otherSpent)).coins);

        // Both know of the same 100 coins that were won.
        static PlayerInventoryData Copy(string device, string order, int spent)
        {
            var copy = new PlayerInventoryData { coins = 100 };
            copy.CountChange("won");
            if (order.Split(':') is [var id, var amount])
            {
                copy.coins += int.Parse(amount);
                Ledger.Add(copy.coinLedger.bought, id, int.Parse(amount));
                copy.CountChange(device, int.Parse(amount));
            }

            if (spent > 0)
            {
                copy.coins = Math.Max(0, copy.coins - spent);
                Ledger.Add(copy.coinLedger.spent, device, spent);
                copy.CountChange(device, spent);
            }

            return copy;
        }
    }

    [Fact]
    public void Purchases_of_every_currency_survive_a_merge()
    {
        var ledgers = typeof(PlayerInventoryData).GetFields().Where(field => field.FieldType == typeof(Ledger));
        foreach (var ledger in ledgers)
        {
            var mine = Buy("a", 500);
            mine.Merge(Buy("b", 70));
            Assert.Equal([500, 70], ((Ledger)ledger.GetValue(mine)!).bought.Values);
            Assert.True(mine.total == 572, $"{ledger.Name} is missing in PlayerInventoryData.Currencies");

            PlayerInventoryData Buy(string device, long amount)
            {
                var inventory = new PlayerInventoryData();
                Ledger.Add(((Ledger)ledger.GetValue(inventory)!).bought, device, amount);
                inventory.CountChange(device, amount);
                return inventory;
            }
        }
    }

    [Theory]
    [InlineData("coins", "null")]
    [InlineData("coins", "\"many\"")]
    [InlineData("coins", "3.5")]
    [InlineData("coins", "-5")]
    [InlineData("hints", "null")]
    [InlineData("coinLedger.spent.a", "\"many\"")]
    public void Unreadable_amounts_never_replace_the_real_ones(string path, string value)
    {
        var device = new CloudSaveConfigs { playerInventoryData = { coins = 740, hints = 12 } };
        device.playerInventoryData.coinLedger.spent["a"] = 500;
        device.playerInventoryData.CountChange("a", 500);
        var damaged = JsonNode.Parse(device.GetJson())!;
        var names = path.Split('.');
        names[..^1].Aggregate(damaged["playerInventoryData"]!, static (node, name) => node[name]!)[names[^1]] =
            JsonNode.Parse(value);

        // A second device gets the damaged copy from the cloud, and uploads its own save.
        var secondDevice = new CloudSaveConfigs();
        secondDevice.playerInventoryData.CountChange("b");
        secondDevice.MergeFrom(Read<CloudSaveConfigs>(damaged), true);
        secondDevice.playerInventoryData.CountChange("b");
        device.MergeFrom(Read<CloudSaveConfigs>(JsonNode.Parse(secondDevice.GetJson())!), true);
        Assert.Equal((740, 12), (device.playerInventoryData.coins, device.playerInventoryData.hints));

        // The device's own file is damaged, and the cloud has an intact copy.
        var restarted = new CloudSaveConfigs();
        restarted.MergeFrom(Read<LocalSaveConfigs>(damaged), false);
        restarted.MergeFrom(device, true);
        Assert.Equal((740, 12), (restarted.playerInventoryData.coins, restarted.playerInventoryData.hints));

        static T Read<T>(JsonNode json)
            where T : SaveConfig, new()
        {
            var record = new T();
            record.ApplyJson(json.ToJsonString());
            return record;
        }
    }

    [Fact]
    public void A_copy_that_a_game_without_ledgers_has_changed_counts_as_it_is()
    {
        var mine = new PlayerInventoryData { coins = 500, coinLedger = { bought = { ["O1"] = 500 } } };
        mine.CountChange("a", 500);
        var previous = new PlayerInventoryData { coins = 400, changes = { ["a"] = 1, ["b"] = 1 } };
        Assert.Equal(400, new PlayerInventoryData().Merge(previous).Merge(mine).coins);
        Assert.Equal(400, mine.Merge(previous).coins);
    }

    /// <param name="mine">Orders of a week without adverts, and on which day each was handed over; today is day 0.</param>
    [Theory]
    [InlineData("a0", "b0", 14)]
    [InlineData("a0", "b-3", 11)] // a part of both has passed side by side
    [InlineData("a-4", "b-4", 10)]
    [InlineData("", "a0", 7)]
    [InlineData("a-100 b0", "c0", 14)] // the first is long over
    [InlineData("a-5", "a0", 7)] // both were given the same order
    [InlineData("a-60 b-55", "b-55", 0)]
    public void Days_without_adverts_that_were_bought_on_two_devices_come_one_after_the_other(
        string mine,
        string other,
        int days
    )
    {
        var now = new DateTime(2026, 3, 1, 12, 0, 0, DateTimeKind.Utc);
        foreach (
            var merged in (GameStatistics[])
                [
                    Read(mine).Merge(Read(other)),
                    Read(other).Merge(Read(mine)),
                    Read(mine).Merge(Read(other)).Merge(Read(other)),
                ]
        )
        {
            new NoAdsClockTracker().UpdateNoAdsTime(merged, now);
            Assert.Equal(days, Math.Max(0, (merged.NoAdsEndTime - now).TotalDays));
        }

        GameStatistics Read(string orders)
        {
            var copy = new GameStatistics();
            foreach (var order in orders.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                new NoAdsClockTracker().Add(copy, order[..1], TimeSpan.FromDays(7), now.AddDays(int.Parse(order[1..])));
            }

            return copy;
        }
    }

    /// <param name="mine">Times without adverts, each from a day to another; today is day 0. What an order "a" has brought is noted.</param>
    /// <param name="older">What an older game has saved, which notes no more than when all of it began and ends.</param>
    [Theory]
    [InlineData("a 0 7", "a 0 7", 7)] // it has the order from the cloud
    [InlineData("a 0 7", "a 0 10", 10)] // three days were won there
    [InlineData("a -20 -13", "a 0 3", 3)] // the order was over when they were
    [InlineData("a 0 7", "b 0 7", 14)]
    [InlineData("- -60 -30", "- 0 1", 1)] // both are from older games, and the one of a device that lay idle is long over
    public void Days_without_adverts_that_an_older_game_has_saved_count_once(string mine, string older, int days)
    {
        var now = new DateTime(2026, 3, 1, 12, 0, 0, DateTimeKind.Utc);
        foreach (
            var merged in (GameStatistics[])
                [
                    Read(mine).Merge(ReadOlder(older)),
                    ReadOlder(older).Merge(Read(mine)),
                    Read(mine).Merge(ReadOlder(older)).Merge(ReadOlder(older)),
                ]
        )
        {
            new NoAdsClockTracker().UpdateNoAdsTime(merged, now);
            Assert.Equal(days, Math.Max(0, (merged.NoAdsEndTime - now).TotalDays));
        }

        GameStatistics Read(string saved)
        {
            var (copy, started) = (ReadOlder(saved), saved.Split(' ')[1]);
            if (saved[0] != '-')
            {
                copy.noAdsBegun[saved[..1]] = new DateTimeOffset(now.AddDays(int.Parse(started))).ToUnixTimeSeconds();
            }

            return copy;
        }

        GameStatistics ReadOlder(string saved)
        {
            var words = saved.Split(' ');
            var copy = new GameStatistics
            {
                NoAdsPurchasedTime = now.AddDays(int.Parse(words[1])),
                NoAdsEndTime = now.AddDays(int.Parse(words[2])),
            };
            if (words[0] != "-")
            {
                copy.noAdsBought[words[0]] = 7 * 24 * 60 * 60;
            }

            return copy;
        }
    }

    [Fact]
    public void Another_devices_days_without_adverts_are_whole_when_a_late_clock_is_set_right()
    {
        var now = new DateTime(2026, 3, 1, 12, 0, 0, DateTimeKind.Utc);
        var (late, mine, other, memory) = (
            now.AddDays(-20),
            new GameStatistics(),
            new GameStatistics(),
            new NoAdsClockTracker()
        );
        new NoAdsClockTracker().Add(other, "a", TimeSpan.FromDays(7), now);
        memory.UpdateNoAdsTime(mine, late);

        // The other device's clock is five minutes ahead.
        memory.RecordRemoteTime(now.AddMinutes(5));
        memory.UpdateNoAdsTime(mine.Merge(other), late);
        memory.HandleClockChange(mine, late.AddHours(2), now.AddHours(2));
        Assert.Equal(now.AddDays(7), mine.NoAdsEndTime);
    }

    [Fact]
    public void A_won_day_of_the_calendar_never_returns_to_open()
    {
        DailyChallengeSaveData Begun(int day, int level) =>
            new()
            {
                CurrentLevelIndex = level,
                activeChallenge = new()
                {
                    year = 2026,
                    month = 1,
                    day = day,
                    emojiLevelIndex = level,
                },
            };
        var won = Begun(5, 3);
        won.MarkCompleted(2026, 1, 5);
        won.activeChallenge = null;
        won.Merge(Begun(5, 3));
        Assert.Null(won.activeChallenge);

        // The day that was begun later stays, also where it is an earlier one.
        var (earlier, later) = (Begun(6, 3), Begun(2, 4));
        earlier.Merge(later);
        later.Merge(Begun(6, 3));
        Assert.Equal((2, 2), (earlier.activeChallenge!.day, later.activeChallenge!.day));
    }

    [Theory]
    [InlineData("01/05/2026 10:00:00", "02/01/2026 10:00:00", "02/01/2026 10:00:00", NoAdsType.Free)]
    [InlineData("03/05/2026 10:00:00", "02/01/2026 10:00:00", "03/05/2026 10:00:00", NoAdsType.Purchased)]
    [InlineData("", "02/01/2026 10:00:00", "02/01/2026 10:00:00", NoAdsType.Free)]
    [InlineData("03/05/2026 10:00:00", "", "03/05/2026 10:00:00", NoAdsType.Purchased)]
    public void The_longer_time_without_adverts_wins_as_a_whole(string mine, string other, string end, NoAdsType type)
    {
        var merged = new GameStatistics
        {
            noAdsPurchasedTime = "mine",
            noAdsEndTime = mine,
            lastNoAdsType = NoAdsType.Purchased,
        }.Merge(
            new()
            {
                noAdsPurchasedTime = "other",
                noAdsEndTime = other,
                lastNoAdsType = NoAdsType.Free,
            }
        );
        Assert.Equal(
            (end, type, end == mine ? "mine" : "other"),
            (merged.noAdsEndTime, merged.lastNoAdsType, merged.noAdsPurchasedTime)
        );
    }

    [Theory]
    [InlineData(5, 5, new[] { 3, 4, 1 }, 2, true)] // the same day: the better result
    [InlineData(5, 6, new[] { 0, 4, 1 }, 1, false)] // the other is of a later day
    [InlineData(6, 5, new[] { 3, 2 }, 2, true)] // the other is of an earlier day
    public void Yesterdays_tasks_do_not_count_today(
        int myDay,
        int otherDay,
        int[] progress,
        int completed,
        bool claimed
    )
    {
        var merged = new DailyGoalsSaveState
        {
            lastDayKey = myDay,
            perTaskProgress = [3, 2],
            completedCount = 2,
            rewardClaimed = true,
        }.Merge(
            new()
            {
                lastDayKey = otherDay,
                perTaskProgress = [0, 4, 1],
                completedCount = 1,
                lifetimeCompletedTotal = 40,
            }
        );
        Assert.Equal(progress, merged.perTaskProgress);
        Assert.Equal(
            (completed, claimed, 40),
            (merged.completedCount, merged.rewardClaimed, merged.lifetimeCompletedTotal)
        );
    }

    [Fact]
    public void Daily_goals_that_one_device_has_paid_are_not_paid_again_on_another()
    {
        // The first device paid day 6 while its clock was one day fast.
        DailyGoalsSaveState Paid() => new() { lastDayKey = 5, paidDays = [6] };
        DailyGoalsSaveState Unpaid() => new() { lastDayKey = 6, reachedDays = [6] };
        Assert.All([Paid().Merge(Unpaid()), Unpaid().Merge(Paid())], static merged =>
            Assert.Equal((6, true), (merged.lastDayKey, merged.rewardClaimed))
        );
    }

    [Fact]
    public void Yesterdays_copy_does_not_take_back_how_the_player_rose()
    {
        DailyGoalsSaveState Today() =>
            new()
            {
                lastDayKey = 6,
                unlockDayKey = 2,
                currentSegmentId = 3,
                failureStreakDays = 1,
            };
        DailyGoalsSaveState Yesterday() =>
            new()
            {
                lastDayKey = 5,
                unlockDayKey = 2,
                currentSegmentId = 2,
                successStreakDays = 2,
            };
        Assert.All([Today().Merge(Yesterday()), Yesterday().Merge(Today())], static merged =>
            Assert.Equal((3, 0, 1), (merged.currentSegmentId, merged.successStreakDays, merged.failureStreakDays))
        );
    }

    [Fact]
    public void A_season_event_whose_first_day_is_lost_goes_on_where_it_was()
    {
        var mine = new SeasonEventSaveData();
        mine.Merge(
            new()
            {
                boundEventId = "spring",
                completedLevels = 9,
                claimedMilestoneLevels = [3],
            }
        );
        mine.SwitchToLaunch("spring", "2026-03-01");
        Assert.Equal(
            ("2026-03-01", 9, 3),
            (mine.boundStartDateUtc, mine.completedLevels, Assert.Single(mine.claimedMilestoneLevels))
        );
    }

    [Fact]
    public void Of_two_launches_of_a_season_the_later_one_counts()
    {
        var mine = new SeasonEventSaveData
        {
            boundEventId = "spring",
            boundStartDateUtc = "2026-03-01",
            completedLevels = 9,
            claimedMilestoneLevels = [3, 6],
        };
        Assert.False(
            mine.Merge(
                new()
                {
                    boundEventId = "winter",
                    boundStartDateUtc = "2025-12-01",
                    completedLevels = 30,
                }
            )
        );
        Assert.True(
            mine.Merge(
                new()
                {
                    boundEventId = "spring",
                    boundStartDateUtc = "2026-03-01",
                    completedLevels = 4,
                    claimedMilestoneLevels = [6, 9],
                }
            )
        );
        Assert.Equal(9, mine.completedLevels);
        Assert.Equal([3, 6, 9], mine.claimedMilestoneLevels);

        Assert.True(
            mine.Merge(
                new()
                {
                    boundEventId = "summer",
                    boundStartDateUtc = "2026-06-01",
                    completedLevels = 1,
                }
            )
        );
        Assert.Equal(("summer", 1, 0), (mine.boundEventId, mine.completedLevels, mine.claimedMilestoneLevels.Count));
    }

    [Fact]
    public void A_launch_of_a_season_that_was_set_aside_keeps_what_both_copies_know_of_it()
    {
        var mine = new SeasonEventSaveData
        {
            boundEventId = "spring",
            boundStartDateUtc = "2026-03-01",
            completedLevels = 9,
            claimedMilestoneLevels = [3],
        };
        var other = new SeasonEventSaveData
        {
            boundEventId = "spring",
            boundStartDateUtc = "2026-03-01",
            completedLevels = 11,
            claimedMilestoneLevels = [6],
        };
        other.SwitchToLaunch("summer", "2026-06-01");
        other.completedLevels = 2;

        Assert.True(mine.Merge(other));
        Assert.Equal(("summer", 2), (mine.boundEventId, mine.completedLevels));
        mine.SwitchToLaunch("spring", "2026-03-01");
        Assert.Equal(11, mine.completedLevels);
        Assert.Equal([3, 6], mine.claimedMilestoneLevels);
        mine.SwitchToLaunch("summer", "2026-06-01");
        Assert.Equal(2, mine.completedLevels);
    }

    [Fact]
    public void Features_keep_the_later_date_and_the_longer_list()
    {
        var grace = new AdGraceSaveData
        {
            rewardedAdWatchTimestampsUnix = [5, 9],
            AdBreakGraceStartTimeUtc = new(2026, 1, 2, 0, 0, 0, DateTimeKind.Utc),
        };
        Assert.True(
            grace.Merge(
                new()
                {
                    rewardedAdWatchTimestampsUnix = [7, 9],
                    adBreakGraceStartTimeUtc = "2026-01-01T00:00:00.0000000Z",
                }
            )
        );
        Assert.Equal([5L, 7, 9], grace.rewardedAdWatchTimestampsUnix);
        Assert.Equal(new(2026, 1, 2), grace.AdBreakGraceStartTimeUtc);

        var challenge = new DailyChallengeSaveData
        {
            activeChallenge = new()
            {
                year = 2026,
                month = 1,
                day = 5,
                emojiLevelIndex = 3,
            },
        };
        Assert.False(
            challenge.Merge(
                new()
                {
                    activeChallenge = new()
                    {
                        year = 2026,
                        month = 1,
                        day = 5,
                        emojiLevelIndex = 8,
                    },
                }
            )
        );
        Assert.True(
            challenge.Merge(
                new()
                {
                    activeChallenge = new()
                    {
                        year = 2026,
                        month = 1,
                        day = 6,
                        emojiLevelIndex = 4,
                    },
                }
            )
        );
        Assert.Equal(4, challenge.activeChallenge!.emojiLevelIndex);

        var gift = new ProgressBarGiftSaveData { pendingRewardIndex = 1, pendingRewardGranted = true };
        gift.Merge(new() { pendingRewardIndex = 2 });
        Assert.Equal((2, false), (gift.pendingRewardIndex, gift.pendingRewardGranted));
    }

    [Fact]
    public void A_gift_of_the_bar_that_was_taken_does_not_wait_again()
    {
        var (taken, waiting) = (
            new ProgressBarGiftSaveData { lastClaimedRewardIndex = 3 },
            new ProgressBarGiftSaveData { lastClaimedRewardIndex = 2, pendingRewardIndex = 3 }
        );
        taken.Merge(waiting);
        waiting.Merge(new() { lastClaimedRewardIndex = 3 });
        Assert.All([taken, waiting], static copy =>
            Assert.Equal((3, -1), (copy.lastClaimedRewardIndex, copy.pendingRewardIndex))
        );
    }
}
