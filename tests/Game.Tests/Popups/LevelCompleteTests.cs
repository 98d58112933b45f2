/*
 * Plays a level to its end in a running game and checks what follows: which buttons the win popup
 * offers, when it reacts to them, how coins are counted and which screen comes next. The
 * constructor subscribes to ScreenTransitionEvent and stores the requested screen in asked, so an
 * empty list means that nothing has asked to leave the popup yet. Most tests change the
 * configuration first, then open a level, solve it, wait for the popup and tap. xUnit creates a
 * new instance for each test case, so asked and game start fresh each time.
 */
namespace Lexora.Game.Tests.Popups;

public sealed class LevelCompleteTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new();
    private readonly List<ScreenType> asked = [];

    public LevelCompleteTests() =>
        EventManager.Instance.Subscribe(
            new EventListener<ScreenTransitionEvent>(transition => asked.Add(transition.screen))
        );

    /// <summary>
    /// The limit of 4 is compared with the level that comes next: after level 2 comes 3, which is
    /// below 4, so the board follows directly, while after level 3 comes 4 and the lobby is shown.
    /// </summary>
    [Theory]
    [InlineData(2, "Continue", ScreenType.Gameplay)]
    [InlineData(3, "Collect", ScreenType.MainMenu)]
    public void Lobby_is_skipped_only_between_the_first_levels(int level, string button, ScreenType screen)
    {
        ConfigController.Instance.GetConfig<GameplaySettings>().skipLobbyUntilLevel = 4;
        if (button == "Continue")
        {
            WaitForPresses();
        }

        game.Open(level);
        game.Solve();
        game.WaitForPopup();
        Assert.Contains($"Level {level}", game.Texts);
        game.Tap(button);
        // The second tap must have no effect: asked has to contain exactly one screen, so a
        // request sent twice would fail the test.
        game.Tap(button);
        game.Wait(1.2);
        Assert.Equal([screen], asked);
        Assert.False(PopUpsManager.PopUpOpen);
    }

    /// <summary>
    /// The popup has to close by itself between 1 and 1.5 seconds after its opening has ended:
    /// asked is still empty after the first wait and has one entry after the second.
    /// </summary>
    [Fact]
    public void Win_popup_without_buttons_closes_itself()
    {
        game.Open(2);
        game.Solve();
        // The pattern also fails for null and for other popup types, so the wait goes on until the
        // win popup exists and has finished opening.
        game.WaitFor(static () => PopUpsManager.CurrentPopUp is LevelCompletePopup { IsOpening: false }, "the card");
        Assert.DoesNotContain("Continue", game.Texts);
        game.Wait(1);
        Assert.Empty(asked);
        game.Wait(0.5);
        Assert.Single(asked);
    }

    [Fact]
    public void Win_popup_stays_open_until_Continue_is_clicked_even_after_collecting_coins()
    {
        WaitForPresses();
        game.Open(5);
        game.Solve();
        game.WaitForPopup();
        game.Tap("Collect");
        // Three seconds are well beyond the time in which the popup without buttons closes itself,
        // so an empty list shows that collecting does not start that countdown here.
        game.Wait(3);
        Assert.Empty(asked);
        Assert.DoesNotContain("Collect", game.Texts);
        game.Tap("Continue");
        game.Wait(1.2);
        Assert.Single(asked);
    }

    [Fact]
    public void Converting_remaining_moves_to_coins_takes_a_few_seconds_for_any_number_of_moves()
    {
        game.Open(12);
        EnergyManager.Instance.AddEnergy(int.MaxValue);
        // Adding int.MaxValue to the moves that the level already has must stop at the maximum
        // instead of overflowing to a negative number. The timing below relies on this extreme
        // count.
        Assert.Equal(int.MaxValue, EnergyManager.Instance.CurrentEnergy);
        game.Solve();
        game.WaitForPopup();
        var start = Clock.Real;
        // TotalBaseReward is read again on each check, and the wait ends when the counter shows
        // the full amount. The lower bound of 0.5 seconds proves that the coins are counted up at
        // all, the upper one that the duration does not grow with the number of moves.
        game.WaitFor(() => game.Texts.Contains($"+{LevelCompleteRewardHandler.Instance.TotalBaseReward}"), "the coins");
        Assert.InRange(Clock.Real - start, 0.5, 4);
    }

    [Fact]
    public void First_win_popup_does_not_reappear_after_the_gift_is_opened()
    {
        // No level is opened here, so the board with which the game starts is solved. The win
        // popup comes first, then the gift, and "Level 1" must not be among the texts once the
        // gift has been clicked away.
        game.Solve();
        game.WaitForPopup();
        game.Tap("Continue");
        game.WaitForPopup();
        game.Tap("Click to continue");
        game.Wait(0.2);
        Assert.DoesNotContain("Level 1", game.Texts);
    }

    [Fact]
    public void Hints_from_a_gift_are_shown_on_the_hint_button_after_the_gift_is_opened()
    {
        game.Open(5);
        var hints = game.Screen.Stage.FindAll<HintButton>().Single().Object;
        SaveManager.Hints = 2;
        // Hints is written directly, so the button is told to refresh its label. Without a label
        // of 2 the next check could not show that the gift leaves the label alone: it must stay at
        // 2 until the board is reached, and then show 2 + 3 = 5.
        hints.Get<HintButton>()!.UpdateUI();
        game.Solve();
        game.WaitForPopup();
        HintsManager.Instance.GainHints(3, "gift", sourceId: null);
        Assert.Contains("2", game.Screen.TextsOf(hints));
        game.GoToBoard();
        // The button is looked up again instead of using the earlier object, because the way to
        // the board may have replaced it. Single also demands that there is just one.
        Assert.Contains("5", game.Screen.TextsOf(game.Screen.Stage.FindAll<HintButton>().Single().Object));
    }

    [Fact]
    public void Win_popup_ignores_an_unreadable_quote()
    {
        ConfigController.Instance.GetConfig<GameplaySettings>().endScreenQuotes = 1;
        game.Open(5);
        // With levelQuote cleared, only the raw text is left, and a lone brace is not valid JSON.
        // The popup must then offer the usual Collect button and log no error.
        LevelManager.Instance.CurrentLoadedLevel!.levelQuote = null;
        LevelManager.Instance.CurrentLoadedLevel.quoteRaw = "{";
        game.Solve();
        game.WaitForPopup();
        Assert.Contains("Collect", game.Texts);
        Assert.DoesNotContain("Continue", game.Texts);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Win_popup_accepts_no_input_before_it_is_fully_visible()
    {
        WaitForPresses();
        game.Open(2);
        game.Solve();
        game.Wait(0.5);
        // Both inputs arrive while the popup is still appearing and must be dropped, not stored
        // for later. The same key press after WaitForPopup gives one request at once, which proves
        // that the early one was ignored because of its timing.
        game.Screen.PressBack();
        game.Screen.Tap(new Vector2(540, 1100));
        game.WaitForPopup();
        Assert.Empty(asked);
        game.Screen.PressBack();
        Assert.Single(asked);
    }

    [Fact]
    public void Collect_reacts_as_soon_as_it_is_visible_but_an_ad_needs_a_later_click()
    {
        game.Open(7);
        game.EnableAds();
        game.Solve();
        game.WaitFor(static () => PopUpsManager.IsOpen<LevelCompletePopup>(), "the card");
        var content = PopUpsManager.CurrentPopUp!.Object.Find("Content")!;
        // The wait ends in the first moment of full visibility. A tap on the ad button is still
        // too early then, while Collect must already work. The last tap on the ad button comes
        // 0.05 seconds after Collect and must neither open an ad nor cause a second request.
        game.WaitFor(() => content.Get<Group>()!.Alpha == 1, "the card");
        game.Tap("Collect ×2");
        game.Wait(0.1);
        Assert.False(AdNetwork.Instance.Screen.IsOpen);
        game.Tap("Collect");
        game.Wait(0.05);
        game.Tap("Collect ×2");
        game.Wait(1.4);
        Assert.False(AdNetwork.Instance.Screen.IsOpen);
        Assert.Single(asked);
    }

    /// <summary>
    /// The request is sent either right after the win, before the popup is shown, or while it is
    /// open.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Restart_request_is_ignored_after_the_level_has_been_won(bool isShown)
    {
        game.Open(5);
        game.Solve();
        if (isShown)
        {
            game.WaitForPopup();
        }

        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.LanguageChanged, GameType.MainGame));
        game.WaitForPopup();
        game.Wait(2);
        // The level number alone would not reveal a restart, because a restarted level 5 is still
        // level 5. IsCompleted tells the two apart.
        Assert.Equal(
            (5, true),
            (LevelManager.Instance.CurrentLoadedLevel!.levelNumber, GameManager.Instance.IsCompleted)
        );
    }

    [Fact]
    public void Next_board_after_a_win_is_reached_with_two_clicks_in_less_than_three_seconds()
    {
        game.Open(5);
        game.Solve();
        game.WaitFor(static () => PopUpsManager.CurrentPopUp is LevelCompletePopup { InputEnabled: true }, "the card");
        var start = game.Screen.Time.Seconds;
        game.Wait(0.1);
        game.Tap("Collect");
        game.WaitFor(PlayButton.CanStartLevel, "the lobby");
        game.Screen.Tap(TestGame.PositionOf(game.Screen.Stage.FindAll<PlayButton>().First()));
        // Both conditions are needed: the new level can be loaded while the transition still
        // covers it. The time is taken from the moment the popup accepts input and includes the
        // pause of 0.1 seconds.
        game.WaitFor(
            () =>
                LevelManager.Instance.CurrentLoadedLevel is { levelNumber: 6 }
                && !game.Screen.Stage.FindAll<TransitionScreen>().Any(),
            "the board"
        );
        Assert.InRange(game.Screen.Time.Seconds - start, 0, 2.5);
    }

    [Fact]
    public void Wallet_adds_won_coins_after_their_animation_even_if_they_are_collected_immediately()
    {
        game.Open(5);
        game.Win();
        var before = SaveManager.Coins;
        game.Solve();
        game.WaitFor(static () => PopUpsManager.CurrentPopUp is LevelCompletePopup { InputEnabled: true }, "the card");
        game.Wait(0.1);
        game.Tap("Collect");
        game.Wait(0.3);
        // The saved balance must rise at once, while the wallet still shows the old number during
        // the animation. The coins are therefore not lost if the game ends before the animation
        // does.
        Assert.True(SaveManager.Coins > before);
        Assert.Contains($"{before}", game.Texts);
    }

    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void Watching_an_ad_doubles_the_coins_for_a_won_level(bool isWatched, int times)
    {
        game.Open(7);
        game.EnableAds();
        // Coins are unlocked from the level given by coinEconomy, so 7 makes them available in
        // this level.
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = 7;
        EconomyManager.Instance.Config.rewardLevelNormal = 20;
        EconomyManager.Instance.Config.extraEnergyMultiplier = 2;
        game.Solve();
        game.WaitFor(() => game.Texts.Contains("+20"), "the card");
        // The counter starts at 20 and gains 2 for each remaining move. With 10 moves left it
        // would run from +20 over +22 to +40, and a watched ad would make that +80. The check for
        // more than 22 ensures that +22 is only an intermediate value.
        var reward = 20 + 2 * EnergyManager.Instance.CurrentEnergy;
        Assert.True(reward > 22);
        game.WaitFor(() => game.Texts.Contains("+22"), "the first move to turn");
        game.Wait(3);
        Assert.Contains($"+{reward}", game.Texts);

        game.Tap("Collect ×2");
        game.WatchAd(isWatched);
        Assert.Contains($"+{times * reward}", game.Texts);
        // This comparison also requires that the balance was zero before the win.
        Assert.Equal(times * reward, SaveManager.Coins);
        game.Wait(1.5);
        // A watched ad leads on to the next screen without another tap. After an aborted one the
        // popup stays open, and the player still has to collect the single reward.
        Assert.Equal(isWatched ? 1 : 0, asked.Count);
        if (!isWatched)
        {
            game.Tap("Collect ×2");
            game.Tap("Collect");
            game.Wait(1);
            Assert.Single(asked);
        }
    }

    [Fact]
    public void Watching_an_ad_doubles_the_coins_of_only_one_win()
    {
        game.Open(7);
        game.EnableAds();
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = 7;
        game.Solve();
        game.WaitForPopup();
        game.Tap("Collect ×2");
        game.WatchAd();
        game.WaitFor(static () => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby, "the lobby");
        game.GoToBoard();
        game.Solve();
        game.WaitFor(
            static () => PopUpsManager.CurrentPopUp is LevelCompletePopup { InputEnabled: true },
            "the next card"
        );
        game.Wait(3);
        Assert.False(Doubled());
        Assert.True(PopUpsManager.IsOpen<LevelCompletePopup>());

        // Any difference from the old balance plus the base reward counts as doubled. With 100
        // coins before and a reward of 40, 140 is right and 180 would mean that the earlier ad was
        // applied again.
        static bool Doubled() =>
            SaveManager.Coins
            != LevelCompleteRewardHandler.Instance.BalanceBeforeReward
                + LevelCompleteRewardHandler.Instance.TotalBaseReward;
    }

    /// <summary>
    /// Each number is the burst count times its cycles for one particle system. The ratio stays
    /// 1:2:2, but growth is much slower than that of the reward: 500 coins are 12.5 times as many
    /// as 40 and only double the particles.
    /// </summary>
    [Theory]
    [InlineData(40, "10 20 20")]
    [InlineData(80, "15 30 30")]
    [InlineData(500, "20 40 40")]
    public void Number_of_flying_coins_grows_with_the_number_of_won_coins(int coins, string flying)
    {
        var handler = LevelCompletePopup.Build().Get<LevelCompletePopCoinHandler>()!;
        handler.SetupCoinParticles(coins);
        Assert.Equal(
            flying,
            string.Join(
                ' ',
                handler
                    .FlyingCoinsLayer.FindAll<Particles>()
                    .Where(static particles => particles.Bursts.Count > 0)
                    .Select(static particles => particles.Bursts[0].Count * particles.Bursts[0].Cycles)
            )
        );
    }

    /// <summary>
    /// Makes the win popup wait for a click on Continue instead of closing itself. The tests call
    /// it before they solve the level, so that the popup is built with this setting.
    /// </summary>
    private static void WaitForPresses() =>
        ConfigController.Instance.GetConfig<GameplaySettings>().continueButtonBehaviour =
            ContinueButtonBehaviour.ShowEveryLevel;

    public void Dispose()
    {
        // The game goes first, because it may still use the files while it shuts down.
        game.Dispose();
        files.Dispose();
    }
}
