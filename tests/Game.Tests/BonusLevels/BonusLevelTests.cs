/*
 * Runs the whole game against a local content host whose first bonus levels are replaced by small
 * scripts that win, lose, hang or fail. A test first calls Host, because the pages must be in
 * place before the game loads its levels, and then Start, which prepares a save in one game and
 * boots a second one from it. It then taps the button in the lobby, taps the page, and checks
 * coins, popups and the saved bonus level data. Several tests boot once more to see what a closed
 * or killed game has left behind.
 */
using PlayableLevel.Pages;

namespace Lexora.Game.Tests.BonusLevels;

/// <summary>Plays bonus levels with test pages, from the button in the lobby to the reward.</summary>
public sealed class BonusLevelTests : IDisposable
{
    private const int FirstLevel = 27;
    /// <summary>
    /// The bonus level offered here includes ad-free time in its reward, unlike the 150 coins at
    /// FirstLevel.
    /// </summary>
    private const int LevelWithTime = 54;

    /// <summary>
    /// A bonus level that ends with the first click: a click on the left half wins it, and one on the right half loses
    /// it.
    /// </summary>
    private const string Page = """
        const canvas = document.getElementById("game");
        canvas.getContext("2d").fillRect(0, 0, 300, 150);
        canvas.addEventListener("pointerdown", press => tellGame("playable_level_complete?playable_level_result=" + (press.clientX < 270 ? "Success" : "Fail")));
        """;

    /// <summary>A bonus level that is won with the first click, but doesn't close itself.</summary>
    private const string PageThatStaysOpen = """
        document.getElementById("game").getContext("2d").fillRect(0, 0, 300, 150);
        addEventListener("pointerdown", () => tellGame("playable_level_won"));
        """;

    /// <summary>A bonus level that stops responding with the first click.</summary>
    private const string PageThatHangs = """
        document.getElementById("game").getContext("2d").fillRect(0, 0, 300, 150);
        addEventListener("pointerdown", () => { while (true) { } });
        """;

    private readonly TestFiles files = new();

    /// <summary>
    /// The flag is static, so Dispose has to reset it for the tests of other classes.
    /// </summary>
    public BonusLevelTests() => PageView.IsSynchronous = true;

    /// <summary>
    /// Null while no page is visible, which lets the tests wait for a page or prove that one is
    /// still open.
    /// </summary>
    internal static PageView? View => Stage.Current!.FindAll<PageView>().FirstOrDefault(static view => view.IsShown);

    private static BonusLevelSaveData Save => SaveManager.BonusLevels!;

    [Fact]
    public void Bonus_level_can_be_opened_only_once_and_grants_its_reward_if_won()
    {
        Host(Page);
        using var game = Start();
        var coins = SaveManager.Coins;
        var screens = new List<TransitionScreenType>();
        EventManager.Instance.Subscribe(
            new EventListener<ScreenTransitionCompletedEvent>(_ => screens.Add(ScreenTransitionManager.CurrentScreen))
        );
        game.Tap("Bonus");
        game.WaitFor(static () => View != null, "the page");
        Assert.Equal([TransitionScreenType.BonusLevel], screens);
        Assert.True(Mixer.Main.IsPaused);
        // The id is used up as soon as the page opens, before there is a result.
        Assert.Equal(["word-search-1"], Save.consumedIds);

        // An x of 200 falls on the winning side of the page. The tests that want to lose tap at
        // 800.
        game.Screen.Tap(new Vector2(200, 900));
        game.WaitFor(static () => PopUpsManager.IsOpen<BonusLevelCompletePopup>(), "the popup after the win");
        Assert.False(Mixer.Main.IsPaused);
        // The coins are already saved when the popup appears. The popups that follow only show
        // them, so closing the game there costs nothing.
        Assert.Equal(coins + 150, SaveManager.Coins);
        game.Wait(1);
        game.Tap("Continue");
        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the reward");
        game.Wait(1);
        Assert.Contains("150", game.Texts);
        Assert.Contains("Level 27", game.Texts);
        Assert.False(Save.HasInFlight);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Bonus_level_win_counts_immediately_even_if_the_player_closes_the_game()
    {
        Host(PageThatStaysOpen);
        var coins = 0;
        using (var game = Start())
        {
            coins = SaveManager.Coins;
            game.Tap("Bonus");
            game.WaitFor(static () => View != null, "the page");
            game.Screen.Tap(new Vector2(200, 900));
            game.WaitFor(() => SaveManager.Coins > coins, "the coins");
            // The page is still open, so the message about the win alone has granted the coins,
            // without the one that completes the level.
            Assert.NotNull(View);
        }

        // The second game reads what the first one saved: the reward must be there exactly once,
        // and the level must not be offered again.
        using (var game = new TestGame(BootScene.Build()))
        {
            game.GoToLobby();
            Assert.Equal(coins + 150, SaveManager.Coins);
            Assert.DoesNotContain("Bonus", game.Texts);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Closing_or_killing_the_game_during_a_bonus_level_keeps_the_level_available(bool isKilled)
    {
        Host(Page);
        var coins = 0;
        using (var game = Start())
        {
            coins = SaveManager.Coins;
            game.Tap("Bonus");
            game.WaitFor(static () => View != null, "the page");
            game.Wait(12);
            // Without the kill, the using block ends the game in the regular way. Both endings
            // must lead to the same state at the next start.
            if (isKilled)
            {
                files.Kill(game);
            }
        }

        using (var game = new TestGame(BootScene.Build()))
        {
            game.WaitFor(() => game.Texts.Contains("Bonus"), "the offer");
            Assert.False(Save.HasInFlight);
            // The interrupted level is reported by the next start, which finds it in the save and
            // then clears the in-flight entry.
            Assert.Contains(File.ReadLines(Path.Combine(Files.DataFolder, "analytics.jsonl")), static line =>
                line.Contains("\"app_relaunch\"") && line.Contains("word-search-1")
            );
            game.CloseLobbyPopups();
            game.Tap("Bonus");
            game.WaitFor(static () => View != null, "the page");
            game.Screen.Tap(new Vector2(200, 900));
            game.WaitFor(static () => PopUpsManager.IsOpen<BonusLevelCompletePopup>(), "the popup after the win");
            Assert.Equal(coins + 150, SaveManager.Coins);
        }
    }

    [Fact]
    public void Killing_the_game_at_any_write_during_a_bonus_level_loses_neither_the_level_nor_its_reward()
    {
        Host(Page);
        var coins = 0;
        var copies = new List<string>();
        using (var game = Start())
        {
            coins = SaveManager.Coins;
            // Takes a copy of the data at each change of the save, each one a state that a kill
            // could leave behind. The copies are named 0, 1, 2 and so on, because Count is read
            // before the new one is added.
            PlayerSave.OnChange += () => copies.Add(CopyData(game, $"{copies.Count}"));
            game.Tap("Bonus");
            game.WaitFor(static () => View != null, "the page");
            game.Screen.Tap(new Vector2(200, 900));
            game.WaitFor(static () => PopUpsManager.IsOpen<BonusLevelCompletePopup>(), "the popup after the win");
        }

        // Boots a game from each copy in the order of the writes and notes whether the bonus level
        // can still be played. Distinct then reduces the answers to one true followed by one
        // false.
        var wasAvailable = copies.ConvertAll(copy =>
        {
            Files.DataFolder = copy;
            // The data folder is static, and values read from the previous copy would otherwise
            // stay in memory.
            files.ReloadValues();
            using var game = new TestGame(BootScene.Build());
            game.WaitFor(
                static () => ServicesController.Instance?.BonusLevelService is { IsInitialized: true },
                "levels"
            );
            game.GoToLobby();
            var isAvailable = ServicesController.Instance.BonusLevelService!.GetState().IsPlayable;
            // Level and reward must change in the same write: either the level is still available
            // and the coins are the old ones, or it is gone and the 150 coins are there.
            Assert.Equal(isAvailable ? coins : coins + 150, SaveManager.Coins);
            return isAvailable;
        });

        // The reward must be in one of the writes, but not in the first one.
        Assert.Equal([true, false], wasAvailable.Distinct());
    }

    [Fact]
    public void Play_time_of_a_bonus_level_excludes_the_time_in_other_windows()
    {
        Host(Page);
        using var game = Start();
        game.Tap("Bonus");
        game.WaitFor(static () => View != null, "the page");
        var before = Save.inFlightPlaytimeSeconds;
        game.Wait(20);
        game.Screen.Stage.NotifyFocus(false);
        game.Wait(300);
        game.Screen.Stage.NotifyFocus(true);
        game.Wait(20);
        game.Screen.Stage.NotifyFocus(false);
        // Two spans of 20 s in front make 40 s. The 300 s in between would go far beyond the upper
        // limit of 50, which leaves room for the frames around the waits.
        Assert.InRange(Save.inFlightPlaytimeSeconds - before, 39, 50);
    }

    [Fact]
    public void Leaving_a_won_bonus_level_with_Escape_still_shows_the_win()
    {
        Host(PageThatStaysOpen);
        using var game = Start();
        var coins = SaveManager.Coins;
        game.Tap("Bonus");
        game.WaitFor(static () => View != null, "the page");
        game.Screen.Tap(new Vector2(200, 900));
        // Escape follows the tap without a wait, and this page never closes itself, so the win has
        // to be remembered while the player leaves.
        game.Screen.PressBack();
        game.WaitFor(static () => PopUpsManager.IsOpen<BonusLevelCompletePopup>(), "the popup after the win");
        Assert.Equal(coins + 150, SaveManager.Coins);
    }

    [Fact]
    [ExpectedErrors("Thrown by a handler")]
    public void Exception_while_a_bonus_level_result_is_processed_does_not_block_the_lobby()
    {
        Host(Page);
        using var game = Start();
        // The observer throws at each change of state from here on, including the ones that
        // process the result.
        ServicesController.Instance.BonusLevelService!.OnStateChanged += static _ =>
            throw new InvalidOperationException("Thrown by a handler");
        var coins = SaveManager.Coins;
        game.Tap("Bonus");
        game.WaitFor(static () => View != null, "the page");
        // Set only after the page has opened, because opening it adds the id to this list. The
        // result is then processed with a broken save as well.
        SaveManager.BonusLevels!.consumedIds = null!;
        game.Screen.Tap(new Vector2(200, 900));
        game.WaitFor(static () => PopUpsManager.IsOpen<BonusLevelCompletePopup>(), "the popup after the win");
        Assert.Equal(TransitionScreenType.Lobby, ScreenTransitionManager.CurrentScreen);
        Assert.Equal(coins + 150, SaveManager.Coins);
    }

    [Fact]
    [ExpectedErrors("Thrown by a handler")]
    public void Exception_of_a_state_observer_does_not_disable_bonus_levels()
    {
        Host(Page);
        using (new TestGame())
        {
            SaveManager.CurrentLevel = FirstLevel;
        }

        using var game = new TestGame(BootScene.Build());
        // Waits only until the service exists, not until it is ready, so that the observer is
        // attached before the level becomes playable and throws during the start.
        game.WaitFor(static () => ServicesController.Instance?.BonusLevelService != null, "the service");
        var service = ServicesController.Instance.BonusLevelService!;
        service.OnStateChanged += static _ => throw new InvalidOperationException("Thrown by a handler");
        game.WaitFor(() => service.GetState().IsPlayable, "the bonus level");
        Assert.True(service.IsInitialized);
    }

    [Fact]
    public void Ad_free_time_appears_in_the_lobby_after_its_reward_popup()
    {
        Host(Page);
        // This callback runs after Start has set level 27 and so replaces it.
        using var game = Start(static () => SaveManager.CurrentLevel = LevelWithTime);
        game.Tap("Bonus");
        game.WaitFor(static () => View != null, "the page");
        game.Screen.Tap(new Vector2(200, 900));
        game.WaitFor(static () => PopUpsManager.IsOpen<BonusLevelCompletePopup>(), "the popup after the win");
        Assert.True(NoAdsManager.Instance.IsNoAdsPurchased);
        // The ad-free time already runs, but the lobby must not reveal it before the player has
        // seen the reward. The timer appears only when the popups are closed.
        Assert.Null(TimeInLobby());
        game.Wait(1);
        game.Tap("Continue");
        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the reward");
        Assert.Null(TimeInLobby());
        game.CloseLobbyPopups();
        // A few seconds of the hour have passed by now, so the timer has just dropped below 60
        // minutes.
        Assert.StartsWith("59m", TimeInLobby());

        // Returns null if the button shows no timer. Single also demands that there is exactly one
        // such button.
        static string? TimeInLobby() =>
            Stage
                .Current!.FindAll<NoAdsFloatingButton>()
                .Single()
                .Object.FindAll<VexCountdownTimer>()
                .Select(static timer => timer.Object.Get<Label>()!.Text)
                .FirstOrDefault();
    }

    /// <summary>
    /// The first two cases end a working page by losing or leaving it. The other four fail: a page
    /// that hangs after a tap, one whose script never finishes, one whose script can't be parsed,
    /// and one that never reports anything. The player must get back to the lobby in each case.
    /// </summary>
    [Theory]
    [InlineData(Page, "press")]
    [InlineData(Page, "escape")]
    [InlineData(PageThatHangs, "hang")]
    [InlineData("while (true) { }", "")]
    [InlineData("this is no script", "")]
    [InlineData("0", "wait")]
    [ExpectedErrors("Loading error", "Web content process terminated")]
    public void Bonus_level_that_is_not_won_returns_to_the_lobby_without_a_reward(string page, string end)
    {
        Host(page);
        using var game = Start();
        var coins = SaveManager.Coins;
        game.Tap("Bonus");
        // Only these cases need input on a visible page. In the others the game has to give up by
        // itself.
        if (end is "press" or "escape" or "hang")
        {
            game.WaitFor(static () => View != null, "the page");
            if (end == "escape")
            {
                game.Screen.PressBack();
            }
            else
            {
                game.Screen.Tap(new Vector2(800, 900));
            }
        }

        // The screen alone isn't enough: right after the tap it can still be the lobby, while the
        // bonus level is only starting.
        game.WaitFor(
            static () =>
                ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && !PlayButton.LevelStartInProgress,
            "the lobby"
        );
        game.Wait(1);
        Assert.False(PopUpsManager.PopUpOpen);
        // The message is for failures. A player who has lost or left the level knows why it ended.
        Assert.Equal(end is not ("press" or "escape"), game.Texts.Contains("Bonus Level Unavailable"));
        game.CloseLobbyPopups();
        Assert.Equal(coins, SaveManager.Coins);
        Assert.Contains("Level 27", game.Texts);

        // A bonus level that the player has lost or left isn't offered again. One that has failed gets a separate button.
        Assert.Equal(end is "press" or "escape", Save.consumedIds.Contains("word-search-1"));
        Assert.Equal(end is not ("press" or "escape"), game.Texts.Contains("Play Bonus Level"));
    }

    [Fact]
    public void Lobby_has_no_bonus_level_button_after_the_last_bonus_level()
    {
        Host(Page);
        using (new TestGame())
        {
            // This level lies behind the last bonus level, so there is nothing left to offer.
            SaveManager.CurrentLevel = 340;
        }

        using var game = new TestGame(BootScene.Build());
        // Without this wait the test could pass just because the levels haven't been loaded yet.
        game.WaitFor(static () => ServicesController.Instance?.BonusLevelService is { IsInitialized: true }, "levels");
        game.GoToLobby();
        game.CloseLobbyPopups();
        Assert.DoesNotContain("Bonus Level Unavailable", game.Texts);
    }

    [Fact]
    public void Downloaded_bonus_level_stays_available_if_later_server_responses_are_truncated()
    {
        Host(Page);
        // The first run only downloads the level and is closed again. The next one meets a host
        // with damaged responses and has to use what is already stored.
        Start().Dispose();
        files.OverrideSettings(typeof(ContentHostSettings), """{ "isSpoiled": true }""");
        files.ReloadValues();
        using var game = new TestGame(BootScene.Build());
        game.WaitFor(() => game.Texts.Contains("Bonus"), "the offer");
    }

    public void Dispose()
    {
        PageView.IsSynchronous = false;
        files.Dispose();
    }

    /// <summary>Opens the lobby as a player who has reached level 27.</summary>
    internal static TestGame Start(Action? prepare = null)
    {
        // The first game exists only to write a save. It is disposed before the second one boots,
        // so that the lobby opens from saved data like that of a returning player.
        using (new TestGame())
        {
            SaveManager.CurrentLevel = FirstLevel;
            SaveManager.IsColorLevelSplashShown = true;
            // Runs last, so that a test can replace the values set above, and while the game is
            // alive, since SaveManager needs it.
            prepare?.Invoke();
        }

        var game = new TestGame(BootScene.Build());
        // The caller's using statement owns the game only once it is returned. If the lobby
        // doesn't open, the game must be disposed here, or it would disturb the next test.
        try
        {
            game.WaitFor(() => game.Texts.Contains("Bonus"), "the offer");
            game.CloseLobbyPopups();
            return game;
        }
        catch
        {
            game.Dispose();
            throw;
        }
    }

    /// <summary>Copies the player's files, as if the game were killed now. Returns the new data folder.</summary>
    private string CopyData(TestGame game, string name)
    {
        // Wait for the backend, which writes its files on another thread.
        game.Screen.BeforeFrame!();
        KeyValueStore.Current.Finish();
        var copy = Path.Combine(files.Folder, "killed", name);
        foreach (var file in Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories))
        {
            // Keeps the subfolders, so that the copy can serve as a data folder itself.
            var target = Path.Combine(copy, Path.GetRelativePath(Files.DataFolder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            // Throws if the target exists, so each copy needs a name of its own.
            File.Copy(file, target);
        }

        return copy;
    }

    private void Host(string script) => Host(files, script);

    /// <summary>Replaces the first bonus levels on the content host by a test page.</summary>
    internal static void Host(TestFiles files, string script)
    {
        // Works on a replaced copy of the host's content. The page is a bare canvas plus the given
        // script, packed into an archive in place of the real level.
        var folder = files.ReplaceContent("backend", "dlc");
        var page = Directory.CreateDirectory(Path.Combine(files.Folder, "page")).FullName;
        File.WriteAllText(
            Path.Combine(page, "index.html"),
            """<html><canvas id="game"></canvas><script src="game.js"></script></html>"""
        );
        File.WriteAllText(Path.Combine(page, "game.js"), script);
        // Three levels get the same page, so it also opens for players beyond level 27, such as
        // those at LevelWithTime.
        foreach (var level in (string[])["word-search-1", "pairs-1", "anagram-1"])
        {
            Archive.Pack(page, Path.Combine(folder, "BonusLevels", level));
        }
    }
}
