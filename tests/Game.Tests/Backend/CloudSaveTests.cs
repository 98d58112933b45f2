namespace Lexora.Game.Tests.Backend;

/// <summary>The whole game with its backend: what it keeps of the player, and what happens when it doesn't do as it should.</summary>
public sealed class CloudSaveTests : IDisposable
{
    private readonly OwnFiles files = new();

    [Fact]
    public void Progress_comes_back_when_the_device_has_lost_it()
    {
        using (var game = new PlayedGame())
        {
            game.Win();
            SaveManager.Coins = 70;
        }

        LoseLocalSave();
        using (var game = new PlayedGame())
        {
            Assert.Equal((2, 70), (PlayedGame.Level, SaveManager.Coins));
            Assert.Empty(game.Errors);
        }
    }

    [Theory]
    [InlineData(PlayedGame.Unreachable)]
    [InlineData(PlayedGame.Silent)]
    [InlineData(PlayedGame.Late)]
    public void A_new_device_never_overwrites_what_it_could_not_see(string failure)
    {
        using (var game = new PlayedGame())
        {
            game.Open(5);
        }

        LoseLocalSave();
        PlayedGame.SetFault("listMyStatesRawAsync", failure);
        bool hasSeen;
        using (var game = new PlayedGame())
        {
            // A late answer can still be in time on a slow machine.
            hasSeen = failure == PlayedGame.Late && PlayedGame.Level == 5;
            Assert.Equal(hasSeen ? 5 : 1, PlayedGame.Level);
            game.Win();
        }

        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        using (new PlayedGame())
        {
            Assert.Equal(hasSeen ? 6 : 5, PlayedGame.Level);
        }
    }

    [Fact]
    public void Who_sets_no_time_for_the_cloud_still_hears_its_answer()
    {
        files.LayOver(typeof(SaveSystemSettings), """{ "cloudSaveTimeout": 0 }""");
        using var game = new PlayedGame();
        var (taken, failed) = (0, 0);
        game.Screen.Stage.FindAll<BackendHost>().Single().Platform.Options = new()
        {
            Faults = { ["*"] = new() { Delay = TimeSpan.FromMilliseconds(50) } },
        };
        PlayerSave.OnCloudDataSync += () => taken++;
        PlayerSave.OnCloudDataSyncFailed += () => failed++;
        SaveManager.Coins = 70;
        for (var frame = 0; frame < 120 && taken + failed == 0; frame++)
        {
            game.Wait();
            Thread.Sleep(5);
        }

        Assert.Equal((1, 0), (taken, failed));
    }

    [Fact]
    public void What_was_won_on_another_device_is_there_when_the_player_comes_back()
    {
        using var game = new PlayedGame();
        game.Open(9);
        game.GoTo(ScreenType.MainMenu);
        Assert.Contains("Resume 9", game.Texts);
        SaveElsewhere(game, level: 30, coins: 4321, hints: 50);
        Assert.Contains("Level 30", game.Texts);
        Assert.Contains("4,321", game.Texts);

        // A level that is open goes on, and leads to the right one.
        game.GoToBoard();
        SaveElsewhere(game, level: 40, coins: 4321, hints: 60);
        Assert.Equal(30, LevelManager.Instance.MainLevelIndexAtLoad);
        Assert.Contains("60", game.Texts);
        game.Solve();
        game.WaitForPopup();
        Assert.Contains("Level 30", game.Texts);
        game.GoToBoard();
        Assert.Equal(40, LevelManager.Instance.MainLevelIndexAtLoad);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_gift_of_the_first_level_takes_no_hint_away()
    {
        using var game = new PlayedGame();
        game.Solve();
        game.WaitForPopup();
        Assert.True(PopUpsManager.IsOpen<TutorialCompletePopup>());
        SaveElsewhere(game, level: 12, coins: 0, hints: 50);
        game.Tap("Continue");
        game.GoToBoard();
        Assert.Equal((50, 12), (SaveManager.Hints, PlayedGame.Level));
    }

    /// <summary>Another device of the player's saves, and the player comes back to this one.</summary>
    private static void SaveElsewhere(PlayedGame game, int level, int coins, int hints)
    {
        game.Wait(3);
        var save = new CloudSaveConfigs();
        save.ApplyJson(PlayerSave.Instance.CloudSaveConfig!.GetJson());
        (save.currentLevel, save.playerInventoryData.coins, save.playerInventoryData.hints) = (level, coins, hints);
        save.playerInventoryData.CountChange("elsewhere");
        SkyloomService.Instance.SDK!.Joybay.StateStorage.SaveMyState(save.ConfigID, save.GetJson());
        game.Wait(0.1);
        game.Screen.Stage.NotifyFocus(true);
        game.Wait(3);
    }

    public void Dispose()
    {
        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        files.Dispose();
    }

    private void LoseLocalSave()
    {
        files.LoseValues();

        // A player who is asked for the language gives the backend time.
        Locally.SaveDeviceLanguageCode("en");
    }
}
