/*
 * Checks how save records combine when two copies of a player's progress meet, using plain objects
 * and JSON text without starting the game. A typical test builds a few records, merges them with
 * Merge or MergeFrom, and compares the receiver with hand-computed values. The receiver is changed
 * in place, so the order of merges within a test matters, and local functions supply fresh copies
 * where an untouched one is needed. Several tests merge in both directions or merge the same copy
 * twice, because devices can sync in any order and repeatedly without changing the outcome. The
 * class has no fields, so the tests share no state through it.
 */
using System.Text.Json.Nodes;

namespace Lexora.Game.Tests.Save;

/// <summary>Tests merging two copies of a player's progress.</summary>
public class MergeTests
{
    /// <summary>
    /// Neither copy has a change history here, so hints and coins are chosen separately: 10 hints
    /// come from one copy and 30 coins from the other.
    /// </summary>
    [Fact]
    public void Merging_saves_keeps_the_better_value_of_each_field()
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

        // The result does not tell whether anything changed: it is false here although the hints
        // rise from 4 to 10. It becomes true below, once the other copy has the higher level.
        Assert.False(mine.MergeFrom(other, false));

        // Merging also writes to its argument: the other copy's saveVersion rises from 0 to 3.
        Assert.Equal((9, 3, 3), (mine.currentLevel, mine.saveVersion, other.saveVersion));
        Assert.Equal(
            (10, 30, 2),
            (mine.playerInventoryData.hints, mine.playerInventoryData.coins, mine.playerInventoryData.hintAdsAvailable)
        );
        // T1 survives because the other copy sets no transaction ID, while its currency code
        // replaces the existing one.
        Assert.Equal(
            ("T1", "USD"),
            (mine.purchaseStatistics.lastTransactionId, mine.purchaseStatistics.lastPurchasedCurrencyCode)
        );
        Assert.True(mine.ftueStatus is { isHintCompleted: true, isMergeCompleted: true, isIntroCompleted: false });

        other.currentLevel = 10;
        Assert.True(mine.MergeFrom(other, false));
        Assert.Equal(10, mine.currentLevel);
    }

    /// <summary>
    /// Devices merge the same data again and again, so a repeated merge must neither duplicate list
    /// entries nor change any other value in the JSON text.
    /// </summary>
    [Fact]
    public void Merging_a_save_with_itself_changes_nothing()
    {
        var cloud = new CloudSaveConfigs();
        var local = new LocalSaveConfigs();
        // Each list gets an entry, since a merge that simply appended the other copy's entries
        // would go unnoticed with empty lists.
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
        // The first merge fills the empty local record. The reference text is taken only
        // afterwards, so that the merges below start from two records with the same progress.
        local.MergeFrom(cloud, false);
        var text = cloud.GetJson();

        cloud.MergeFrom(local, false);
        cloud.MergeFrom(cloud, false);
        local.MergeFrom(cloud, false);

        Assert.Equal(text, cloud.GetJson());
        // The merged records must share one inventory object: a write through the cloud record is
        // visible in the local record without another merge.
        cloud.playerInventoryData.coins = 50;
        Assert.Equal(50, local.playerInventoryData.coins);
    }

    /// <summary>
    /// The board's own level and the player's currentLevel are separate values. The merge raises
    /// currentLevel to 8 and must leave the board at level 4.
    /// </summary>
    [Fact]
    public void Cloud_save_does_not_replace_the_board_and_settings_saved_on_the_device()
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

    /// <summary>
    /// Each word is a device letter with its change counter. A copy whose counters are all at least
    /// as high as the other's, with one higher, is newer, and both its values win even if they are
    /// smaller: "a5 b3" beats "a5 b2" and gives 90 coins and 2 hints. If each copy has a change
    /// that the other lacks, or one has no history, the larger value of each is kept: 90 coins and
    /// 7 hints. With equal histories, the receiver's values stay.
    /// </summary>
    [Theory]
    [InlineData("a5 b2", "a4 b2", 30, 7)] // the other copy is older
    [InlineData("a5 b2", "a5 b2", 30, 7)]
    [InlineData("a5 b2", "a5 b3", 90, 2)] // the other copy is newer
    [InlineData("a5", "a5 c1", 90, 2)]
    [InlineData("a5 b2", "a4 b3", 90, 7)] // both have changes that the other lacks
    [InlineData("a5 c1", "a5 b1", 90, 7)]
    [InlineData("", "a5", 90, 7)] // one copy has no history
    [InlineData("a5", "", 90, 7)]
    public void Merging_an_older_save_does_not_restore_spent_coins_or_hints(
        string mine,
        string other,
        int coins,
        int hints
    )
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
        // The merged history must cover both inputs, or a later merge could mistake one of them
        // for a newer save and bring back spent coins.
        Assert.All(Read(mine).Concat(Read(other)), change => Assert.True(merged.changes[change.Key] >= change.Value));

        // The first character is the device and the rest its counter. An empty string gives an
        // empty history.
        static Dictionary<string, long> Read(string changes) =>
            changes
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .ToDictionary(static change => change[..1], static change => long.Parse(change[1..]));
    }

    /// <summary>
    /// Copies that were changed independently add up their purchases and spending instead of taking
    /// the larger balance. With 100 shared coins, two orders give 100 + 500 + 500 = 1100, and a
    /// purchase with spending gives 100 + 500 - 60 = 540. Spending 100 on both devices would give
    /// -100, so the result stops at 0.
    /// </summary>
    [Theory]
    [InlineData("O1:500", "O2:500", 0, 0, 1100)] // different orders
    [InlineData("O1:500", "O1:500", 0, 0, 600)] // the same order, delivered on both devices
    [InlineData("O1:500", "", 0, 60, 540)] // a purchase on one device, spending on the other
    [InlineData("", "", 100, 100, 0)] // the same coins, spent on both devices
    public void Coins_bought_and_spent_on_two_devices_are_added_up_when_saves_are_merged(
        string bought,
        string otherBought,
        int spent,
        int otherSpent,
        int coins
    )
    {
        var mine = Copy("a", bought, spent);
        var other = Copy("b", otherBought, otherSpent);
        // This changes mine, so the next two lines merge copies that already contain each other's
        // orders and spending. Neither may be counted a second time.
        Assert.Equal(coins, mine.Merge(other).coins);
        Assert.Equal(coins, other.Merge(mine).coins);
        Assert.Equal(coins, mine.Merge(Copy("b", otherBought, otherSpent)).coins);

        // Both copies contain the same 100 coins that were won earlier.
        static PlayerInventoryData Copy(string device, string order, int spent)
        {
            var copy = new PlayerInventoryData { coins = 100 };
            // Both copies count this change under the same name, which marks the 100 coins as
            // common history. The entries for "a" and "b" that follow make the copies diverge.
            copy.CountChange("won");
            // Splitting an empty order gives a single element, so the pattern does not match and
            // no purchase is made.
            if (order.Split(':') is [var id, var amount])
            {
                copy.coins += int.Parse(amount);
                // Purchases are recorded by order ID, so one order delivered on both devices has
                // one entry after a merge. Spending is recorded by device below, because equal
                // amounts spent on two devices are separate events.
                Ledger.Add(copy.coinLedger.bought, id, int.Parse(amount));
                // The balance, the ledger and the change counter belong together: without the
                // counter, a merge could not tell that this copy has a change that the other
                // lacks.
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
    public void Purchases_in_every_currency_are_kept_when_saves_are_merged()
    {
        // Reflection finds the public Ledger fields, so a ledger added later for another currency
        // is tested without changing this test.
        var ledgers = typeof(PlayerInventoryData).GetFields().Where(field => field.FieldType == typeof(Ledger));
        foreach (var ledger in ledgers)
        {
            var mine = Buy("a", 500);
            mine.Merge(Buy("b", 70));
            // The expected total is the 500 + 70 = 570 bought, plus 2. A ledger that the total
            // leaves out yields a different number, and the message names it.
            Assert.True(mine.total == 572, $"{ledger.Name} is missing in PlayerInventoryData.Currencies");
            Assert.Equal([500, 70], ((Ledger)ledger.GetValue(mine)!).bought.Values);

            // Records the purchase only in the ledger under test and in the change counter. No
            // balance is set, so the total cannot get the amount from there.
            PlayerInventoryData Buy(string device, long amount)
            {
                var inventory = new PlayerInventoryData();
                Ledger.Add(((Ledger)ledger.GetValue(inventory)!).bought, device, amount);
                inventory.CountChange(device, amount);
                return inventory;
            }
        }
    }

    /// <summary>
    /// The path is relative to playerInventoryData. The text "null" writes a JSON null, whereas a
    /// null value leaves the field out altogether, which is a different kind of damage.
    /// </summary>
    [Theory]
    [InlineData("coins", "null")]
    [InlineData("coins", "\"many\"")]
    [InlineData("coins", "3.5")]
    [InlineData("coins", "-5")]
    [InlineData("hints", "null")]
    [InlineData("coinLedger.spent.a", "\"many\"")]
    [InlineData("coins", null)]
    [InlineData("hints", null)]
    public void Invalid_or_missing_coins_and_hints_in_a_damaged_save_never_replace_valid_ones(
        string path,
        string? value
    )
    {
        var device = new CloudSaveConfigs { playerInventoryData = { coins = 740, hints = 12 } };
        device.playerInventoryData.coinLedger.spent["a"] = 500;
        device.playerInventoryData.CountChange("a", 500);
        var damaged = JsonNode.Parse(device.GetJson())!;
        var names = path.Split('.');
        // Walks down to the object that holds the last name. For "coins" there is no step and the
        // parent is the inventory itself; for "coinLedger.spent.a" it is the "spent" object.
        var parent = names[..^1].Aggregate(damaged["playerInventoryData"]!, static (node, name) => node[name]!);
        parent.AsObject().Remove(names[^1]);
        if (value != null)
        {
            // Parsing "null" returns a null reference, and assigning that stores an explicit JSON
            // null under the name.
            parent[names[^1]] = JsonNode.Parse(value);
        }

        // A second device gets the damaged copy from the cloud, and uploads its own save.
        var secondDevice = new CloudSaveConfigs();
        // A change before the merge gives this device a history of its own, so the damaged copy
        // meets a diverged save instead of an untouched one.
        secondDevice.playerInventoryData.CountChange("b");
        secondDevice.MergeFrom(Read<CloudSaveConfigs>(damaged), true);
        // With another change after the merge, this save's history goes beyond the first device's.
        // The first device then sees it as newer, which is the case where a wrong balance would
        // replace the valid 740 coins.
        secondDevice.playerInventoryData.CountChange("b");
        device.MergeFrom(Read<CloudSaveConfigs>(JsonNode.Parse(secondDevice.GetJson())!), true);
        Assert.Equal((740, 12), (device.playerInventoryData.coins, device.playerInventoryData.hints));

        // The device's own file is damaged, and the cloud has an intact copy.
        var restarted = new CloudSaveConfigs();
        // The damaged data goes into the empty record first, so whatever it leaves behind must
        // still give way to the intact copy merged next.
        restarted.MergeFrom(Read<LocalSaveConfigs>(damaged), false);
        restarted.MergeFrom(device, true);
        Assert.Equal((740, 12), (restarted.playerInventoryData.coins, restarted.playerInventoryData.hints));

        // Passes the JSON as text through ApplyJson, so that the damaged values are handled by the
        // same reading code as a save.
        static T Read<T>(JsonNode json)
            where T : SaveConfig, new()
        {
            var record = new T();
            record.ApplyJson(json.ToJsonString());
            return record;
        }
    }

    [Fact]
    public void Value_missing_in_a_newer_save_is_not_reset()
    {
        // The values differ from those of an empty inventory so that a reset shows up. A field
        // added to PlayerInventoryData needs such a value here too.
        var device = new PlayerInventoryData
        {
            hints = 12,
            coins = 740,
            startingCoinsGranted = true,
            outOfEnergyAdsAvailable = 3,
            outOfEnergyCooldownStartTime = "03/05/2026 10:00:00",
            hintAdsAvailable = 2,
            hintAdsCooldownStartTime = "03/05/2026 10:00:00",
        };
        device.CountChange("a");
        // The copy has the same values and one more change, by "b". It therefore counts as newer,
        // and its fields would normally win.
        var newer = JsonRecord.DeepCopy(device);
        newer.CountChange("b");
        // Removes one field at a time, including the change history and the ledgers, and expects
        // the device's value to remain.
        foreach (var field in JsonRecord.FieldsOf(typeof(PlayerInventoryData)).Where(field => field.Name != "total"))
        {
            var incomplete = JsonNode.Parse(new CloudSaveConfigs { playerInventoryData = newer }.GetJson())!;
            incomplete["playerInventoryData"]!.AsObject().Remove(field.Name);
            var other = new CloudSaveConfigs();
            other.ApplyJson(incomplete.ToJsonString());
            // Merges into a deep copy, because the device's record must stay unchanged as the
            // reference for the remaining fields.
            var merged = JsonRecord.DeepCopy(device).Merge(other.playerInventoryData);
            Assert.Equivalent(field.GetValue(device), field.GetValue(merged));
        }
    }

    /// <summary>
    /// The save of the older version has no ledger, but it has a change by "b" that the other copy
    /// lacks. Its 400 coins must stand: the purchase of 500 may neither be added on top, which
    /// would give 900, nor bring back the balance of 500.
    /// </summary>
    [Fact]
    public void Coins_saved_by_an_older_version_are_kept_when_saves_are_merged()
    {
        var mine = new PlayerInventoryData { coins = 500, coinLedger = { bought = { ["O1"] = 500 } } };
        mine.CountChange("a", 500);
        var previous = new PlayerInventoryData { coins = 400, changes = { ["a"] = 1, ["b"] = 1 } };
        Assert.Equal(400, new PlayerInventoryData().Merge(previous).Merge(mine).coins);
        // Comes last because it changes mine, which the line above needs in its initial state.
        Assert.Equal(400, mine.Merge(previous).coins);
    }

    /// <param name="mine">Orders of 7 ad-free days, each with the day of its delivery. Today is day 0.</param>
    [Theory]
    [InlineData("a0", "b0", 14)]
    [InlineData("a0", "b-3", 11)] // 3 days of the second order are over
    [InlineData("a-4", "b-4", 10)]
    [InlineData("", "a0", 7)]
    [InlineData("a-100 b0", "c0", 14)] // the first order expired long ago
    [InlineData("a-5", "a0", 7)] // the same order, delivered on both devices
    [InlineData("a-60 b-55", "b-55", 0)]
    public void Ad_free_days_bought_on_two_devices_are_added_up(string mine, string other, int days)
    {
        var now = new DateTime(2026, 3, 1, 12, 0, 0, DateTimeKind.Utc);
        // Checks both directions and a repeated merge. For "a0" and "b-3", the older order has 7 -
        // 3 = 4 days left and the new one adds 7, which makes 11. For "a-5" and "a0", the later
        // delivery of the same order counts, which leaves 7 days and not 2.
        foreach (
            var merged in (GameStatistics[])
                [
                    Read(mine).Merge(Read(other)),
                    Read(other).Merge(Read(mine)),
                    Read(mine).Merge(Read(other)).Merge(Read(other)),
                ]
        )
        {
            // The end is worked out again from the merged orders by a new tracker, which has not
            // observed any other clock time.
            new NoAdsClockTracker().UpdateNoAdsTime(merged, now);
            Assert.Equal(days, Math.Max(0, (merged.NoAdsEndTime - now).TotalDays));
        }

        // Each word is an order letter with the day of delivery, so "b-3" is order b delivered
        // three days ago. Each delivery has its own tracker, so the jump between days is not taken
        // for a clock change.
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

    /// <param name="mine">
    /// The ad-free time in this copy: the name of its order, the first and the last day. Today is day 0, and "-" means
    /// that no order was recorded.
    /// </param>
    /// <param name="older">The same for a copy from an older version, which saved only the start and the end.</param>
    [Theory]
    [InlineData("a 0 7", "a 0 7", 7)] // the older version received the order from the cloud
    [InlineData("a 0 7", "a 0 10", 10)] // the player won 3 more days in the older version
    [InlineData("a -20 -13", "a 0 3", 3)] // the player won 3 days in the older version after the order had expired
    [InlineData("a 0 7", "b 0 7", 14)]
    [InlineData("- -60 -30", "- 0 1", 1)] // both from older versions, one of them expired
    public void Ad_free_days_saved_by_an_older_version_are_counted_only_once_in_a_merge(
        string mine,
        string older,
        int days
    )
    {
        var now = new DateTime(2026, 3, 1, 12, 0, 0, DateTimeKind.Utc);
        // An older copy can repeat time that is already recorded or contain more. An end on day 10
        // instead of 7 for the same order gives 10 days, not 7 + 10, while two different orders of
        // 7 days give 14.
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
            var copy = ReadOlder(saved);
            var started = saved.Split(' ')[1];
            if (saved[0] != '-')
            {
                // The begin of the order, in Unix seconds, is the only thing that distinguishes
                // this copy from one of the older version.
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
                // Records 7 days in seconds whatever end the row specifies. A row that ends on day
                // 10 thus contains 3 days that no order accounts for.
                copy.noAdsBought[words[0]] = 7 * 24 * 60 * 60;
            }

            return copy;
        }
    }

    /// <summary>
    /// The device's clock is 20 days slow when it receives an order that started at the correct
    /// time. Correcting the clock must not shift the end of that order.
    /// </summary>
    [Fact]
    public void Correcting_a_slow_clock_does_not_shorten_ad_free_time_from_another_device()
    {
        var now = new DateTime(2026, 3, 1, 12, 0, 0, DateTimeKind.Utc);
        var slowClock = now.AddDays(-20);
        var mine = new GameStatistics();
        var other = new GameStatistics();
        var tracker = new NoAdsClockTracker();
        // The other device uses its own tracker, so the tracker under test learns the correct time
        // only through RecordRemoteTime.
        new NoAdsClockTracker().Add(other, "a", TimeSpan.FromDays(7), now);
        tracker.UpdateNoAdsTime(mine, slowClock);

        // The other device's clock is five minutes fast.
        tracker.RecordRemoteTime(now.AddMinutes(5));
        tracker.UpdateNoAdsTime(mine.Merge(other), slowClock);
        // Two hours pass and the clock is corrected by 20 days. The end must be exactly 7 days
        // after the purchase, without a trace of the 20 days or of the other clock's 5 minutes.
        tracker.HandleClockChange(mine, slowClock.AddHours(2), now.AddHours(2));
        Assert.Equal(now.AddDays(7), mine.NoAdsEndTime);
    }

    [Fact]
    public void Completed_daily_challenge_never_becomes_active_again()
    {
        DailyChallengeSaveData Start(int day, int level) =>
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
        var completed = Start(5, 3);
        completed.MarkCompleted(2026, 1, 5);
        completed.activeChallenge = null;
        // The other copy still has the same challenge active, with the same level. The completion
        // recorded in the receiver must keep it from being taken over.
        completed.Merge(Start(5, 3));
        Assert.Null(completed.activeChallenge);

        // The challenge that was started last stays active, even if its date is earlier.
        var earlier = Start(6, 3);
        var later = Start(2, 4);
        // Day 2 with level index 4 was started after day 6 with index 3, so the index decides and
        // not the date. The next line needs a fresh copy of day 6, because this merge has already
        // changed the first one.
        earlier.Merge(later);
        later.Merge(Start(6, 3));
        Assert.Equal((2, 2), (earlier.activeChallenge!.day, later.activeChallenge!.day));
    }

    /// <summary>
    /// The dates have the month first: 02/01 is February 1 and is later than 01/05, January 5. An
    /// empty end loses to any date.
    /// </summary>
    [Theory]
    [InlineData("01/05/2026 10:00:00", "02/01/2026 10:00:00", "02/01/2026 10:00:00", NoAdsType.Free)]
    [InlineData("03/05/2026 10:00:00", "02/01/2026 10:00:00", "03/05/2026 10:00:00", NoAdsType.Purchased)]
    [InlineData("", "02/01/2026 10:00:00", "02/01/2026 10:00:00", NoAdsType.Free)]
    [InlineData("03/05/2026 10:00:00", "", "03/05/2026 10:00:00", NoAdsType.Purchased)]
    public void Merged_save_keeps_the_longer_ad_free_time(string mine, string other, string end, NoAdsType type)
    {
        // The start is a plain marker here. It shows that start, end and type are taken together
        // from the copy with the later end.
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

    /// <summary>
    /// On the same day, each task keeps its better progress even if the lists differ in length: [3,
    /// 2] and [0, 4, 1] give [3, 4, 1]. On different days, the later day's progress, count and
    /// claim are taken as a whole. The lifetime total of 40 is kept in either case.
    /// </summary>
    [Theory]
    [InlineData(5, 5, new[] { 3, 4, 1 }, 2, true)] // same day: the better result
    [InlineData(5, 6, new[] { 0, 4, 1 }, 1, false)] // the other copy is from a later day
    [InlineData(6, 5, new[] { 3, 2 }, 2, true)] // the other copy is from an earlier day
    public void Merged_save_keeps_the_daily_goals_progress_of_the_later_day(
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
    public void Daily_goals_reward_claimed_on_one_device_is_not_granted_again_on_another()
    {
        // The first device has granted the reward of day 6 one day early, because its clock was fast.
        DailyGoalsSaveState Paid() => new() { lastDayKey = 5, paidDays = [6] };
        DailyGoalsSaveState Unpaid() => new() { lastDayKey = 6, reachedDays = [6] };
        // The later day 6 wins, but it is also among the paid days of the other copy, so its
        // reward must count as claimed in both directions.
        Assert.All([Paid().Merge(Unpaid()), Unpaid().Merge(Paid())], static merged =>
            Assert.Equal((6, true), (merged.lastDayKey, merged.rewardClaimed))
        );
    }

    [Fact]
    public void Merging_yesterdays_save_does_not_undo_a_change_of_the_daily_goals_difficulty()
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
        // Segment and streaks belong together and come from the later day. Taking the larger value
        // of each would combine today's failure streak with yesterday's two successes.
        Assert.All([Today().Merge(Yesterday()), Yesterday().Merge(Today())], static merged =>
            Assert.Equal((3, 0, 1), (merged.currentSegmentId, merged.successStreakDays, merged.failureStreakDays))
        );
    }

    [Fact]
    public void Season_event_keeps_its_progress_if_its_saved_start_date_is_missing()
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
        // The event ID matches and only the date is missing, so this must fill in the date and
        // keep the 9 levels instead of beginning a new event.
        mine.SwitchToLaunch("spring", "2026-03-01");
        Assert.Equal(
            ("2026-03-01", 9, 3),
            (mine.boundStartDateUtc, mine.completedLevels, Assert.Single(mine.claimedMilestoneLevels))
        );
    }

    [Fact]
    public void Merging_saves_keeps_the_progress_of_the_later_season_event()
    {
        var mine = new SeasonEventSaveData
        {
            boundEventId = "spring",
            boundStartDateUtc = "2026-03-01",
            completedLevels = 9,
            claimedMilestoneLevels = [3, 6],
        };
        // The start date decides, not the progress: the winter event has 30 levels but is older,
        // so the merge returns false and spring stays.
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
        // Within the same event, the higher level count stays and the milestones are united
        // without duplicates: [3, 6] and [6, 9] give [3, 6, 9].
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

        // A later event takes over with its own progress, so 9 levels become 1 and no spring
        // milestone is carried over.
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
    public void Progress_of_a_previous_season_event_is_also_merged_between_devices()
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
        // Switching puts the spring progress aside and does not discard it, so this copy now holds
        // two events to merge.
        other.SwitchToLaunch("summer", "2026-06-01");
        other.completedLevels = 2;

        Assert.True(mine.Merge(other));
        Assert.Equal(("summer", 2), (mine.boundEventId, mine.completedLevels));
        // Switching back makes the merged spring progress visible: the higher count of 11 levels
        // and the milestones of both devices. The switch to summer below shows that its 2 levels
        // were put aside in turn.
        mine.SwitchToLaunch("spring", "2026-03-01");
        Assert.Equal(11, mine.completedLevels);
        Assert.Equal([3, 6], mine.claimedMilestoneLevels);
        mine.SwitchToLaunch("summer", "2026-06-01");
        Assert.Equal(2, mine.completedLevels);
    }

    [Fact]
    public void Merging_saves_keeps_the_later_dates_and_combines_the_lists_of_each_feature()
    {
        var grace = new AdGraceSaveData
        {
            rewardedAdWatchTimestampsUnix = [5, 9],
            AdBreakGraceStartTimeUtc = new(2026, 1, 2, 0, 0, 0, DateTimeKind.Utc),
        };
        // The timestamps are united in ascending order, with 9 only once, and the later start of
        // January 2 stays.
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
        // Comparing DateTime values ignores their kind, so the expected date needs no UTC marker.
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
        // For the same date, the active challenge is kept and the result is false, even though the
        // other copy has the higher level index. The challenge of the next day replaces it below.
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
        // The granted flag belongs to reward 1. If it stayed when reward 2 becomes pending, reward
        // 2 would look as if it had already been granted.
        gift.Merge(new() { pendingRewardIndex = 2 });
        Assert.Equal((2, false), (gift.pendingRewardIndex, gift.pendingRewardGranted));
    }

    [Fact]
    public void Claimed_progress_bar_gift_does_not_become_pending_again()
    {
        var claimed = new ProgressBarGiftSaveData { lastClaimedRewardIndex = 3 };
        var pending = new ProgressBarGiftSaveData { lastClaimedRewardIndex = 2, pendingRewardIndex = 3 };
        // Gift 3 is claimed in one copy and pending in the other. Whichever copy receives the
        // merge, the claim wins and the pending index must be -1. The second merge uses a new
        // claimed copy because this one changes the first.
        claimed.Merge(pending);
        pending.Merge(new() { lastClaimedRewardIndex = 3 });
        Assert.All([claimed, pending], static copy =>
            Assert.Equal((3, -1), (copy.lastClaimedRewardIndex, copy.pendingRewardIndex))
        );
    }
}
