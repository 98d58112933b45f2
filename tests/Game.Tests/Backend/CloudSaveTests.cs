/*
 * Starts the whole game several times against a test backend, whose state outlives each game, to
 * check how local and cloud saves are combined. LoseLocalSave turns the next start into one on a
 * new device, and SaveElsewhere writes a newer save past the running game and then returns the
 * focus. Faults set on TestGame also outlive a game, so Dispose restores the fast backend.
 */
namespace Lexora.Game.Tests.Backend;

/// <summary>Tests cloud saves in the whole game, including failures of the backend.</summary>
public sealed class CloudSaveTests : IDisposable
{
    private readonly TestFiles files = new();

    [Fact]
    public void Progress_is_restored_from_the_cloud_after_local_data_loss()
    {
        using (var game = new TestGame())
        {
            game.Win();
            SaveManager.Coins = 70;
        }

        LoseLocalSave();
        using (var game = new TestGame())
        {
            Assert.Equal((2, 70), (TestGame.Level, SaveManager.Coins));
            Assert.Empty(game.Errors);
        }
    }

    [Theory]
    [InlineData(TestGame.Unreachable)]
    [InlineData(TestGame.Silent)]
    [InlineData(TestGame.Late)]
    [ExpectedErrors("ListMyStates failed")]
    public void New_device_does_not_overwrite_a_cloud_save_that_it_could_not_load(string failure)
    {
        using (var game = new TestGame())
        {
            // Leaves level 5 in the cloud, which the later starts must not lose.
            game.Open(5);
        }

        LoseLocalSave();
        TestGame.SetFault("listMyStatesRawAsync", failure);
        bool hasSeen;
        using (var game = new TestGame())
        {
            // Accept both levels: on a slow machine, the late response can still arrive before the timeout.
            hasSeen = failure == TestGame.Late && TestGame.Level == 5;
            // Without the cloud save the device starts at level 1. Winning then makes its local
            // level 2, or 6 if the late response came in time.
            Assert.Equal(hasSeen ? 5 : 1, TestGame.Level);
            game.Win();
        }

        TestGame.SetBackend(TestGame.FastBackend);
        using (new TestGame())
        {
            // The working backend must still hold level 5, which wins over the local level 2. An
            // overwritten cloud save would show 2 here.
            Assert.Equal(hasSeen ? 6 : 5, TestGame.Level);
        }
    }

    [Fact]
    public void Cloud_save_is_loaded_even_if_its_timeout_setting_is_zero()
    {
        files.OverrideSettings(typeof(SaveSystemSettings), """{ "cloudSaveTimeout": 0 }""");
        using var game = new TestGame();
        var taken = 0;
        var failed = 0;
        // Delays each backend call by 50 ms, so a timeout of zero taken literally would expire
        // before the answer.
        game.Screen.Stage.FindAll<BackendHost>().Single().Platform.Options = new()
        {
            Faults = { ["*"] = new() { Delay = TimeSpan.FromMilliseconds(50) } },
        };
        PlayerSave.OnCloudDataSync += () => taken++;
        PlayerSave.OnCloudDataSyncFailed += () => failed++;
        SaveManager.Coins = 70;
        // The delay runs in real time, so each frame also sleeps. 120 frames of at least 5 ms give
        // the answer 0.6 s, and the loop ends at the first result.
        for (var frame = 0; frame < 120 && taken + failed == 0; frame++)
        {
            game.Wait();
            Thread.Sleep(5);
        }

        Assert.Equal((1, 0), (taken, failed));
    }

    [Fact]
    public void Progress_from_another_device_is_loaded_when_the_game_regains_focus()
    {
        using var game = new TestGame();
        game.Open(9);
        game.GoTo(ScreenType.MainMenu);
        Assert.Contains("Resume 9", game.Texts);
        SaveElsewhere(game, level: 30, coins: 4321, hints: 50);
        Assert.Contains("Level 30", game.Texts);
        Assert.Contains("4,321", game.Texts);

        // The current level continues unchanged. The merged save only determines the next level.
        game.GoToBoard();
        SaveElsewhere(game, level: 40, coins: 4321, hints: 60);
        // The level on the board stays 30 although the merged save says 40, while the hints change
        // at once.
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
    public void Tutorial_reward_keeps_the_players_hints_if_they_already_have_more()
    {
        using var game = new TestGame();
        game.Solve();
        game.WaitForPopup();
        Assert.True(PopUpsManager.IsOpen<TutorialCompletePopup>());
        SaveElsewhere(game, level: 12, coins: 0, hints: 50);
        game.Tap("Continue");
        game.GoToBoard();
        // The tutorial popup was already open when the save with 50 hints arrived, so collecting
        // its reward must not lower them.
        Assert.Equal((50, 12), (SaveManager.Hints, TestGame.Level));
    }

    /// <summary>Simulates a save from another device, then returns the focus to this game.</summary>
    private static void SaveElsewhere(TestGame game, int level, int coins, int hints)
    {
        game.Wait(3);
        var save = new CloudSaveConfigs();
        // Copies the current save through JSON, so the edits below leave the running game's own
        // data alone.
        save.ApplyJson(PlayerSave.Instance.CloudSaveConfig!.GetJson());
        save.currentLevel = level;
        save.playerInventoryData.coins = coins;
        save.playerInventoryData.hints = hints;
        save.playerInventoryData.CountChange("elsewhere");
        // Writes straight to the state storage, so the game learns of the new save only when it
        // regains focus.
        SkyloomService.Instance.SDK!.Joybay.StateStorage.SaveMyState(save.ConfigID, save.GetJson());
        game.Wait(0.1);
        game.Screen.Stage.NotifyFocus(true);
        game.Wait(3);
    }

    public void Dispose()
    {
        TestGame.SetBackend(TestGame.FastBackend);
        files.Dispose();
    }

    private void LoseLocalSave()
    {
        files.DeleteValues();

        // Skip the language popup, which would give the backend additional time.
        Locally.SaveDeviceLanguageCode("en");
    }
}
