/*
 * Tests how a save from the cloud is merged into the progress on the device, and when changes are
 * uploaded. The nested Cloud takes the place of the service: the game uploads through SetSave, and
 * a test sends saves back through OnSaveSync, either as a record with Deliver or as raw JSON.
 * Start has to come first, because Cloud doesn't set that callback itself. Nothing is uploaded or
 * retried until a test lets time pass with Run. To act as a new device, tests call LoseDevice and
 * then Start with the same cloud.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Save;

public sealed class CloudTests : SaveTest
{
    /// <summary>
    /// The test framework creates an instance of this class for each test case, so recorded uploads
    /// and flags don't carry over. Within a test they survive another Start, which is why some
    /// tests clear Saves first.
    /// </summary>
    private readonly Cloud cloud = new();

    [Fact]
    public void Game_without_a_cloud_service_starts_with_an_empty_cloud_save()
    {
        // Subscribe before Initialize, so that a response during initialization would be noticed.
        // It must come only once the game runs.
        PlayerSave.OnCloudDataSync += () => Received.Add("response");
        Save.Initialize(
            new NullSaveService(),
            new LocalStoreService("save"),
            new CloudSaveConfigs(),
            new LocalSaveConfigs()
        );
        Assert.Empty(Received);
        Run();
        Assert.Single(Received);
    }

    [Fact]
    public void Cloud_save_is_merged_with_the_progress_on_the_device()
    {
        var newerSaves = 0;
        var responses = 0;
        Start(cloud);
        PlayerSave.OnNewerSave += () => newerSaves++;
        PlayerSave.OnCloudDataSync += () => responses++;
        SaveManager.CurrentLevel = 9;
        SaveManager.Hints = 4;

        // Each value is merged on its own. The device wins with level 9 over 7, the cloud wins
        // with 10 hints over 4, and the completed intro is taken over. Since the level of the
        // cloud is lower, OnNewerSave is not raised.
        cloud.Deliver(
            new()
            {
                currentLevel = 7,
                playerInventoryData = { hints = 10 },
                ftueStatus = { isIntroCompleted = true },
            }
        );
        Assert.Equal((9, 10, true), (SaveManager.CurrentLevel, SaveManager.Hints, SaveManager.IsIntroCompleted));
        Assert.Equal((0, 1), (newerSaves, responses));

        cloud.Deliver(new() { currentLevel = 11 });
        Assert.Equal((11, 1), (SaveManager.CurrentLevel, newerSaves));
        // Let the game run before it restarts without the cloud, so that the merged values have to
        // come from the device.
        Run();
        Start();
        Assert.Equal((11, 10), (SaveManager.CurrentLevel, SaveManager.Hints));
    }

    [Fact]
    public void Invalid_cloud_save_does_not_change_the_players_progress()
    {
        var responses = 0;
        Start(cloud);
        SaveManager.Coins = 3;
        PlayerSave.OnCloudDataSync += () => responses++;

        // The four cases are an invalid version, broken JSON, an empty text and a save from the
        // wrong source. The last one would raise the level to 50 if it came from CloudSource.
        // OnCloudDataSync is raised for all four, but only one logs an error.
        cloud.OnSaveSync!("""{ "saveVersion": 0, "currentLevel": 50 }""", PlayerSave.CloudSource);
        cloud.OnSaveSync("{ broken", PlayerSave.CloudSource);
        cloud.OnSaveSync("", PlayerSave.CloudSource);
        cloud.OnSaveSync("""{ "currentLevel": 50 }""", PlayerSave.CloudSaveSuccessSource);

        Assert.Equal((3, 1, 4), (SaveManager.Coins, SaveManager.CurrentLevel, responses));
        Assert.StartsWith("[BasePlayerSave] ❌ [MERGE] Failed to process cloud data: ", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Failed_merge_of_a_cloud_save_changes_no_progress_and_is_retried()
    {
        Start(cloud);
        cloud.Deliver(new());
        SaveManager.Coins = 3;
        Run(2);

        // The sum of these purchases exceeds a long, which makes the merge throw after it has changed other values.
        var purchases = Save.CloudSaveConfig!.playerInventoryData.coinLedger.bought;
        purchases["a"] = long.MaxValue;
        purchases["b"] = long.MaxValue;
        // Finish all pending saves before taking the snapshots, so that a later difference can
        // only come from the failed merge.
        Save.SaveToCloud();
        Run(2);
        var memory = GetMemory();
        var file = KeyValueStore.Current.GetText("save");
        cloud.Saves.Clear();
        // The save changes several parts of the record, so the comparison also catches a merge
        // that undoes only the part in which it failed.
        cloud.Deliver(
            new()
            {
                currentLevel = 11,
                coinEconomy = { coinPacksPurchased = 8 },
                ftueStatus = { isIntroCompleted = true },
                playerInventoryData = { startingCoinsGranted = true, changes = { ["other device"] = 1 } },
            }
        );
        Run(2);
        Assert.Equal(memory, GetMemory());
        Assert.Equal(file, KeyValueStore.Current.GetText("save"));
        Assert.Empty(cloud.Saves);
        // Retries can log the same error repeatedly, so check all errors instead of expecting one.
        Assert.All(TakeErrors(), static error =>
        {
            Assert.StartsWith(
                "[BasePlayerSave] ❌ [MERGE] Failed to process cloud data: Arithmetic operation resulted in an overflow.",
                error
            );
            Assert.Contains("at Lexora.Configs.PlayerInventoryData.Merge", error);
        });

        // Although the merge fails, new changes by the player are still saved on the device.
        SaveManager.Hints = 4;
        Run(2);
        Assert.NotEqual(file, KeyValueStore.Current.GetText("save"));
        // Nothing is uploaded as long as the merge fails, not even the new hints.
        Assert.Empty(cloud.Saves);
        Assert.NotEmpty(TakeErrors());

        // Without these purchases the sum no longer overflows. The save isn't delivered again, so
        // level 11 can only come from a retry with the save received earlier. The first upload
        // then already contains the merged state.
        Save.CloudSaveConfig!.playerInventoryData.coinLedger.bought.Clear();
        Run(2);
        Assert.Equal((11, 3, 4), (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints));
        Assert.Equal((3, 4), cloud.Saves[0]);

        static (string, string) GetMemory() => (Save.CloudSaveConfig!.GetJson(), Save.LocalSaveConfig!.GetJson());
    }

    /// <summary>The saves contain half of an emoji, which can't be read as text.</summary>
    [Theory]
    [InlineData("""{ "currentLevel": 11, "gameStatistics": { "lastNoAdsType": "\ud83d" } }""")]
    [InlineData("""{ "currentLevel": 11, "playerInventoryData": { "\ud83d": 1 } }""")]
    [InlineData("""{ "currentLevel": 11, "playerInventoryData": { "changes": { "\ud83d": 1 } } }""")]
    public void Unreadable_text_in_a_cloud_save_affects_neither_other_values_nor_later_uploads(string json)
    {
        Start(cloud);
        cloud.OnSaveSync!(json, PlayerSave.CloudSource);
        Assert.NotEmpty(TakeErrors());
        SaveManager.Coins = 3;
        Run(2);
        // Cloud reads the upload back from JSON, so the 3 coins also show that the half emoji
        // didn't make the upload unreadable.
        Assert.Equal((11, (3, 0)), (SaveManager.CurrentLevel, cloud.Saves[^1]));
    }

    [Theory]
    [InlineData("currentLevel", "2147483647")]
    [InlineData("playerInventoryData.coins", "-1000")]
    [InlineData("playerInventoryData.hints", "-5")]
    [InlineData("playerInventoryData.coinLedger.spent.a", "-1000")]
    [InlineData("playerInventoryData.changes.a", "99999999999999999")]
    [InlineData("gameStatistics.noAdsEndTime", "\"12/31/9999 23:59:59\"")]
    [InlineData("gameStatistics.installTime", "\"some day\"")]
    [InlineData("dailyGoals.lastDayKey", "2000000000")]
    [InlineData("dailyGoals.reachedDays", "[5, 2000000000]")]
    [InlineData("dailyGoals.perTaskProgress", "[5, -20]")]
    [InlineData("progressBarGift.lastClaimedRewardIndex", "2000000000")]
    public void Invalid_value_in_a_cloud_save_is_dropped_without_affecting_other_values(string path, string value)
    {
        // Use values that differ from the defaults, so that a lost value can be told from a kept
        // one.
        Start();
        SaveManager.CurrentLevel = 30;
        SaveManager.Coins = 790;
        SaveManager.Hints = 12;
        Save.SessionCount = 9;
        SaveManager.DailyGoalsReachedDays = [5];
        var copy = JsonNode.Parse(Save.CloudSaveConfig!.GetJson())!;
        var names = path.Split('.');
        // Walks to the parent of the last name and replaces the value there. For
        // "playerInventoryData.coinLedger.spent.a", that is the entry "a" in "spent". For
        // "currentLevel", no names remain to walk, so the parent is the root.
        names[..^1].Aggregate(copy, static (record, name) => record[name]!)[names[^1]] = JsonNode.Parse(value);

        // The uploading device keeps the valid value from its local save. A new device has no other copy of the value,
        // so it gets the default.
        Start(cloud);
        cloud.OnSaveSync!(copy.ToJsonString(), PlayerSave.CloudSource);
        AssertProgress(30, 790, 12);

        LoseDevice();
        Start(cloud);
        cloud.OnSaveSync!(copy.ToJsonString(), PlayerSave.CloudSource);
        // Only the damaged value falls back to its default. EndsWith("coins") matches the balance
        // but not the paths in coinLedger, so a damaged ledger entry must still leave 790 coins.
        AssertProgress(
            path == "currentLevel" ? 1 : 30,
            path.EndsWith("coins") ? 0 : 790,
            path.EndsWith("hints") ? 0 : 12
        );

        // No case damages the session count, so it must be 9 every time. Reached day 5 must
        // survive even when an invalid day stands next to it in the list.
        void AssertProgress(int level, int coins, int hints)
        {
            Assert.Equal(
                (level, coins, hints, 9),
                (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints, Save.SessionCount)
            );
            Assert.Contains(5, SaveManager.DailyGoalsReachedDays);
            Assert.DoesNotContain(value, Save.CloudSaveConfig!.GetJson() + Save.LocalSaveConfig!.GetJson());
        }
    }

    [Fact]
    public void Truncated_cloud_save_restores_all_values_before_the_truncation()
    {
        Start();
        SaveManager.Coins = 790;
        SaveManager.Hints = 12;
        SaveManager.CurrentLevel = 30;
        var copy = Save.CloudSaveConfig!.GetJson();
        LoseDevice();
        Start(cloud);
        // This relies on the order of the fields in the JSON: coins, hints and level have to be
        // written before "adGrace". If that key is renamed, IndexOf returns -1 and the slice
        // throws.
        cloud.OnSaveSync!(copy[..copy.IndexOf("\"adGrace\"")], PlayerSave.CloudSource);
        Assert.Equal((790, 12, 30), (SaveManager.Coins, SaveManager.Hints, SaveManager.CurrentLevel));
        Assert.Single(TakeErrors());
    }

    /// <summary>
    /// Coins and ad-free time are saved before the purchases that they come from. Without these purchases, they would
    /// count as gifts, and a merge with the complete save would add them to the purchases.
    /// </summary>
    [Fact]
    public void Purchases_count_only_once_after_a_truncated_cloud_save_was_merged()
    {
        Start();
        SaveManager.Coins = 340;
        Save.DeliverPurchase(
            static () =>
            {
                SaveManager.Coins += 400;
                Save.AddNoAds(TimeSpan.FromDays(7), NoAdsType.Purchased);
            },
            "order"
        );
        var saved = Save.CloudSaveConfig!.GetJson();
        // Cuts the save before each of its keys in turn, so that every split between a balance and
        // its purchase is covered. The first cut leaves only the opening brace.
        foreach (Match key in Regex.Matches(saved, "\"\\w+\":"))
        {
            LoseDevice();
            Start(cloud);
            cloud.OnSaveSync!(saved[..key.Index], PlayerSave.CloudSource);
            // Gives the device a change of its own before the complete save arrives. The errors
            // about the truncated save are expected and therefore discarded.
            SaveManager.Hints++;
            TakeErrors();
            cloud.OnSaveSync(saved, PlayerSave.CloudSource);

            var game = Save.CloudSaveConfig!.gameStatistics;
            new NoAdsClockTracker().UpdateNoAdsTime(game, Time.UtcNow);
            // The total is 340 coins plus the 400 purchased. Counting the purchase as a gift too
            // would give 1140. The key is the same on both sides and only shows in a failure
            // message where the save was cut. Rounding absorbs differences of less than half a
            // day.
            Assert.Equal(
                (key.Value, 740, 7),
                (key.Value, SaveManager.Coins, Math.Round((game.NoAdsEndTime - game.NoAdsPurchasedTime).TotalDays))
            );
        }
    }

    /// <summary>
    /// Such values can result from remote settings: unlimited coins and ads, gift IDs that contain a date, and an event
    /// that is disabled by moving it to the far future.
    /// </summary>
    [Fact]
    public void Extremely_high_but_valid_saved_values_are_synced_to_every_device()
    {
        Start();
        // The level stays ordinary because int.MaxValue is not valid for it, unlike for the
        // balances below.
        SaveManager.CurrentLevel = 30;
        SaveManager.Coins = int.MaxValue;
        SaveManager.Hints = int.MaxValue;
        SaveManager.HintAdsAvailable = int.MaxValue;
        SaveManager.OutOfEnergyAdsAvailable = int.MaxValue;
        SaveManager.GiftMilestone!.claimedMilestoneIds = [-3, 2026010115];
        SaveManager.SeasonEvent!.SwitchToLaunch("parked", "9999-01-01T00:00:00.0000000Z");
        SaveManager.SeasonEvent.claimedMilestoneLevels = [int.MaxValue];
        var saved = Save.CloudSaveConfig!;
        // Each device gets the save that the previous one produced, so a value that changes only
        // in a second merge is noticed as well.
        for (var device = 2; device <= 3; device++)
        {
            LoseDevice();
            Start(cloud);
            cloud.Deliver(saved);
            saved = Save.CloudSaveConfig!;
        }

        Assert.Equal(
            (30, int.MaxValue, int.MaxValue, int.MaxValue, int.MaxValue),
            (
                SaveManager.CurrentLevel,
                SaveManager.Coins,
                SaveManager.Hints,
                SaveManager.HintAdsAvailable,
                SaveManager.OutOfEnergyAdsAvailable
            )
        );
        Assert.Equal([-3, 2026010115], SaveManager.GiftMilestone!.claimedMilestoneIds);
        Assert.Equal(
            ("parked", int.MaxValue),
            (SaveManager.SeasonEvent!.boundEventId, SaveManager.SeasonEvent.claimedMilestoneLevels[0])
        );
    }

    [Fact]
    public void Changes_made_during_the_cloud_save_delay_are_uploaded_together()
    {
        Start(cloud);
        // Run then completes the uploads caused by the start, and clearing the list leaves only
        // those of the test.
        Save.SetCloudSaveDelay(0.5f);
        Run(1);
        cloud.Saves.Clear();

        SaveManager.Coins = 1;
        Run();
        // The first change was uploaded at once, so this one has to wait. After 0.4 it is still
        // pending, and after 0.6 it is uploaded with the hints. The hints at 0.2 don't restart the
        // delay, or the upload would come at 0.7.
        SaveManager.Coins = 2;
        Run(0.2);
        SaveManager.Hints = 3;
        Run(0.2);
        Assert.Equal([(1, 0)], cloud.Saves);
        Run(0.2);
        Assert.Equal([(1, 0), (2, 3)], cloud.Saves);
    }

    [Fact]
    public void Cloud_save_upload_waits_until_the_cloud_is_ready_and_is_retried_after_a_failure()
    {
        Start(cloud);
        Run(1);
        cloud.Saves.Clear();
        cloud.CanProcessSaves = false;
        SaveManager.Coins = 1;
        Run(1);
        Assert.Empty(cloud.Saves);

        // The change made while the cloud wasn't ready is still pending and is uploaded now. Cloud
        // records an upload before it reports the failure, so the failed attempt counts as well.
        cloud.CanProcessSaves = true;
        cloud.FailsToSave = true;
        Run();
        Assert.Equal([(1, 0)], cloud.Saves);
        cloud.FailsToSave = false;
        // The retry comes between 0.9 and 1.1 after the failure. Once it succeeds, no third upload
        // follows.
        Run(0.9);
        Assert.Single(cloud.Saves);
        Run(0.2);
        Assert.Equal([(1, 0), (1, 0)], cloud.Saves);
        Run(2);
        Assert.Equal(2, cloud.Saves.Count);
    }

    /// <summary>
    /// Each device counts its changes under its own random name. If the cloud has a change under this name although it
    /// never confirmed an upload from this device, the change may come from a copy of the data folder.
    /// </summary>
    [Fact]
    public void Device_gets_a_new_name_in_the_save_if_a_copy_of_its_data_folder_uses_the_same_name()
    {
        Start(cloud);
        cloud.Deliver(new());
        var name = Save.LocalSaveConfig!.device;
        // A restart alone must keep the name, or the device would count its changes under a new
        // name after every launch.
        Start(cloud);
        cloud.Deliver(new());
        Assert.Equal(name, Save.LocalSaveConfig!.device);

        // Cloud only records uploads and never confirms one, so a change under this name can't be
        // explained by an upload from this device.
        cloud.Deliver(new() { playerInventoryData = { changes = { [name] = 1 } } });
        Assert.NotEqual(name, Save.LocalSaveConfig!.device);
    }

    /// <summary>A cloud that records uploads and sends the saves that a test passes to it.</summary>
    private sealed class Cloud : ISaveService
    {
        /// <summary>
        /// Coins and hints of every upload in order, including those that are then reported as
        /// failed.
        /// </summary>
        public List<(int Coins, int Hints)> Saves { get; } = [];

        public bool FailsToSave { get; set; }

        public bool CanProcessSaves { get; set; } = true;

        public Action<string, string>? OnSaveSync { get; set; }

        public Action? OnSaveSyncFailed { get; set; }

        public string GetSave() => "";

        /// <summary>
        /// Passes the record as JSON, so the game never shares an object with the test. Fails with
        /// a null reference if the game hasn't set OnSaveSync yet.
        /// </summary>
        public void Deliver(CloudSaveConfigs record) => OnSaveSync!(record.GetJson(), PlayerSave.CloudSource);

        /// <summary>
        /// Reads the upload into a new record, so a test sees what another device could load from
        /// it. A failure is reported before this method returns, while the game is still in its
        /// upload call.
        /// </summary>
        public void SetSave(string data)
        {
            var record = new CloudSaveConfigs();
            record.ApplyJson(data);
            Saves.Add((record.playerInventoryData.coins, record.playerInventoryData.hints));
            if (FailsToSave)
            {
                OnSaveSyncFailed?.Invoke();
            }
        }
    }
}
