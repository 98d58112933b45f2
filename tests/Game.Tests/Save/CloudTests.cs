using System.Text.Json.Nodes;

namespace Lexora.Game.Tests.Save;

public sealed class CloudTests : SaveTest
{
    private readonly Cloud cloud = new();

    [Fact]
    public void A_cloud_that_is_not_there_says_so_a_frame_later()
    {
        PlayerSave.OnCloudDataSync += () => Told.Add("answer");
        Save.Initialize(
            new NullSaveService(),
            new LocalStoreService("save"),
            new CloudSaveConfigs(),
            new LocalSaveConfigs()
        );
        Assert.Empty(Told);
        Run();
        Assert.Single(Told);
    }

    [Fact]
    public void What_the_cloud_knows_joins_what_the_device_knows()
    {
        var (newer, answers) = (0, 0);
        Start(cloud);
        PlayerSave.OnNewerSave += () => newer++;
        PlayerSave.OnCloudDataSync += () => answers++;
        SaveManager.CurrentLevel = 9;
        SaveManager.Hints = 4;

        cloud.Deliver(
            new()
            {
                currentLevel = 7,
                playerInventoryData = { hints = 10 },
                ftueStatus = { isIntroCompleted = true },
            }
        );
        Assert.Equal((9, 10, true), (SaveManager.CurrentLevel, SaveManager.Hints, SaveManager.IsIntroCompleted));
        Assert.Equal((0, 1), (newer, answers));

        cloud.Deliver(new() { currentLevel = 11 });
        Assert.Equal((11, 1), (SaveManager.CurrentLevel, newer));
        Run();
        Start();
        Assert.Equal((11, 10), (SaveManager.CurrentLevel, SaveManager.Hints));
    }

    [Fact]
    public void A_useless_answer_changes_nothing_but_is_an_answer()
    {
        var answers = 0;
        Start(cloud);
        SaveManager.Coins = 3;
        PlayerSave.OnCloudDataSync += () => answers++;

        cloud.OnSaveSync!("""{ "saveVersion": 0, "playerInventoryData": { "coins": 50 } }""", PlayerSave.CloudSource);
        cloud.OnSaveSync("{ broken", PlayerSave.CloudSource);
        cloud.OnSaveSync("", PlayerSave.CloudSource);
        cloud.OnSaveSync("""{ "currentLevel": 50 }""", PlayerSave.CloudSaveSuccessSource);

        Assert.Equal((3, 1, 4), (SaveManager.Coins, SaveManager.CurrentLevel, answers));
        Assert.StartsWith("[BasePlayerSave] ❌ [MERGE] Failed to process cloud data: ", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Failed_merge_changes_nothing_and_is_retried()
    {
        Start(cloud);
        cloud.Deliver(new());
        SaveManager.Coins = 3;
        Run(2);

        // The sum of these purchases exceeds a long, which makes the merge throw after it has changed other values.
        var purchases = Save.CloudSaveConfig!.playerInventoryData.coinLedger.bought;
        purchases["a"] = long.MaxValue;
        purchases["b"] = long.MaxValue;
        Save.SaveToCloud();
        Run(2);
        var memory = GetMemory();
        var file = KeyValueStore.Current.GetText("save");
        cloud.Saves.Clear();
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
        Assert.All(TakeErrors(), static error =>
        {
            Assert.StartsWith(
                "[BasePlayerSave] ❌ [MERGE] Failed to process cloud data: System.OverflowException",
                error
            );
            Assert.Contains("at Lexora.Configs.PlayerInventoryData.Merge", error);
        });

        // The player's own changes are saved on the device meanwhile.
        SaveManager.Hints = 4;
        Run(2);
        Assert.NotEqual(file, KeyValueStore.Current.GetText("save"));
        Assert.Empty(cloud.Saves);
        Assert.NotEmpty(TakeErrors());

        Save.CloudSaveConfig!.playerInventoryData.coinLedger.bought.Clear();
        Run(2);
        Assert.Equal((11, 3, 4), (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints));
        Assert.Equal((3, 4), cloud.Saves[0]);

        static (string, string) GetMemory() => (Save.CloudSaveConfig!.GetJson(), Save.LocalSaveConfig!.GetJson());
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
    public void An_impossible_value_in_a_copy_costs_itself_alone_and_reaches_no_device(string place, string value)
    {
        Start();
        (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints, Save.SessionCount) = (30, 790, 12, 9);
        SaveManager.DailyGoalsReachedDays = [5];
        var copy = JsonNode.Parse(Save.CloudSaveConfig!.GetJson())!;
        var names = place.Split('.');
        names[..^1].Aggregate(copy, static (record, name) => record[name]!)[names[^1]] = JsonNode.Parse(value);

        // The device that it comes from, and a new one.
        Start(cloud);
        cloud.OnSaveSync!(copy.ToJsonString(), PlayerSave.CloudSource);
        AssertIsWhole(30, 790, 12);

        LoseDevice();
        Start(cloud);
        cloud.OnSaveSync!(copy.ToJsonString(), PlayerSave.CloudSource);
        AssertIsWhole(
            place == "currentLevel" ? 1 : 30,
            place.EndsWith("coins") ? 0 : 790,
            place.EndsWith("hints") ? 0 : 12
        );

        void AssertIsWhole(int level, int coins, int hints)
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
    public void A_copy_that_breaks_off_brings_a_new_device_all_that_stands_before()
    {
        Start();
        (SaveManager.Coins, SaveManager.Hints, SaveManager.CurrentLevel) = (790, 12, 30);
        var copy = Save.CloudSaveConfig!.GetJson();
        LoseDevice();
        Start(cloud);
        cloud.OnSaveSync!(copy[..copy.IndexOf("\"adGrace\"")], PlayerSave.CloudSource);
        Assert.Equal((790, 12, 30), (SaveManager.Coins, SaveManager.Hints, SaveManager.CurrentLevel));
        Assert.Single(TakeErrors());
    }

    /// <summary>For no limit of adverts, a gift with a date in its number, and an event that is parked in the far future.</summary>
    [Fact]
    public void What_the_settings_can_bring_comes_to_each_device()
    {
        Start();
        SaveManager.CurrentLevel = 30;
        SaveManager.Coins =
            SaveManager.Hints =
            SaveManager.HintAdsAvailable =
            SaveManager.OutOfEnergyAdsAvailable =
                int.MaxValue;
        SaveManager.GiftMilestone!.claimedMilestoneIds = [-3, 2026010115];
        SaveManager.SeasonEvent!.SwitchToLaunch("parked", "9999-01-01T00:00:00.0000000Z");
        SaveManager.SeasonEvent.claimedMilestoneLevels = [int.MaxValue];
        var saved = Save.CloudSaveConfig!;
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
    public void The_cloud_gets_all_changes_of_a_while_in_one_save()
    {
        Start(cloud);
        Save.SetCloudSaveDelay(0.5f);
        Run(1);
        cloud.Saves.Clear();

        SaveManager.Coins = 1;
        Run();
        SaveManager.Coins = 2;
        Run(0.2);
        SaveManager.Hints = 3;
        Run(0.2);
        Assert.Equal([(1, 0)], cloud.Saves);
        Run(0.2);
        Assert.Equal([(1, 0), (2, 3)], cloud.Saves);
    }

    [Fact]
    public void A_save_waits_until_the_cloud_can_take_it_and_has_taken_it()
    {
        Start(cloud);
        Run(1);
        cloud.Saves.Clear();
        cloud.CanProcessSaves = false;
        SaveManager.Coins = 1;
        Run(1);
        Assert.Empty(cloud.Saves);

        cloud.CanProcessSaves = true;
        cloud.Refuses = true;
        Run();
        Assert.Equal([(1, 0)], cloud.Saves);
        cloud.Refuses = false;
        Run(0.9);
        Assert.Single(cloud.Saves);
        Run(0.2);
        Assert.Equal([(1, 0), (1, 0)], cloud.Saves);
        Run(2);
        Assert.Equal(2, cloud.Saves.Count);
    }

    /// <summary>Both have asked the cloud for the name, and one of them was never answered.</summary>
    [Fact]
    public void A_copy_of_the_folder_that_has_taken_the_name_of_this_device_keeps_it()
    {
        Start(cloud);
        cloud.Deliver(new());
        var name = Save.LocalSaveConfig!.device;
        Start(cloud);
        cloud.Deliver(new());
        Assert.Equal(name, Save.LocalSaveConfig!.device);

        cloud.Deliver(new() { playerInventoryData = { changes = { [name] = 1 } } });
        Assert.NotEqual(name, Save.LocalSaveConfig!.device);
    }

    private sealed class Cloud : ISaveService
    {
        public List<(int Coins, int Hints)> Saves { get; } = [];

        public bool Refuses { get; set; }

        public bool CanProcessSaves { get; set; } = true;

        public Action<string, string>? OnSaveSync { get; set; }

        public Action? OnSaveSyncFailed { get; set; }

        public string GetSave() => "";

        public void Deliver(CloudSaveConfigs record) => OnSaveSync!(record.GetJson(), PlayerSave.CloudSource);

        public void SetSave(string data)
        {
            var record = new CloudSaveConfigs();
            record.ApplyJson(data);
            Saves.Add((record.playerInventoryData.coins, record.playerInventoryData.hints));
            if (Refuses)
            {
                OnSaveSyncFailed?.Invoke();
            }
        }
    }
}
