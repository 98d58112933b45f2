namespace Lexora.Game.Tests.Save;

public sealed class CloudTests : SaveTest
{
    private readonly Cloud cloud = new();

    [Fact]
    public void A_cloud_that_is_not_there_says_so_a_frame_later()
    {
        PlayerSave.OnCloudDataSync += () => Told.Add("answer");
        Save.Initialize(new NullSaveService(), new LocalStoreService("save"), new CloudSaveConfigs(), new LocalSaveConfigs());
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

        cloud.Deliver(new() { currentLevel = 7, playerInventoryData = { hints = 10 }, ftueStatus = { isIntroCompleted = true } });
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

    [Theory]
    [InlineData("""{ "currentLevel": 2147483647 }""")]
    [InlineData("""{ "currentLevel": 30, "playerInventoryData": { "coins": 2147483647 } }""")]
    [InlineData("""{ "currentLevel": 30, "playerInventoryData": { "hints": -5 } }""")]
    [InlineData("""{ "currentLevel": 30, "playerInventoryData": { "coinLedger": { "spent": { "a": -1000 } } } }""")]
    [InlineData("""{ "currentLevel": 30, "dailyGoals": { "reachedDays": [5, 2000000000] } }""")]
    [InlineData("""{ "currentLevel": 30, "gameStatistics": { "noAdsEndTime": "12/31/9999 23:59:59" } }""")]
    public void A_copy_with_an_impossible_value_never_meets_the_players(string copy)
    {
        Start(cloud);
        cloud.OnSaveSync!(copy, PlayerSave.CloudSource);
        Assert.Equal((1, 0, 0, DateTime.MinValue), (SaveManager.CurrentLevel, SaveManager.Coins, SaveManager.Hints, SaveManager.NoAdsEndTime));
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
