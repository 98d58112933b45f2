/*
 * Plays the lobby of a complete game and checks its level path, buttons, automatic popups and
 * transitions. Many tests start with GoHomeFrom, which wins a level and returns to the lobby, and
 * then compare what is on screen after a certain time. That time is the game's own, read from
 * game.Screen.Time. An automatic popup opens about a second after the lobby becomes visible, so
 * several tests choose a shorter stay to act while it is still pending. Some state is static and
 * outlives a game, which is why Dispose resets the calendar and the backend.
 */
namespace Lexora.Game.Tests.Lobby;

public sealed class LobbyTests : IDisposable
{
    /// <summary>
    /// Field initializers run in textual order, so the files exist before the game is created.
    /// Dispose releases them in reverse.
    /// </summary>
    private readonly TestFiles files = new();
    /// <summary>
    /// Not readonly, because some tests dispose the game and start another one. Dispose then
    /// releases the replacement.
    /// </summary>
    private TestGame game = new();

    /// <summary>Disables the rewards that open popups in the lobby.</summary>
    public LobbyTests()
    {
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        settings.dailyGoals = 0;
        settings.progressBarGift = 0;
    }

    /// <summary>
    /// Searched again at each access, so it also finds the path of a replaced game. Single fails
    /// the test unless there is exactly one path.
    /// </summary>
    private SceneObject Path => game.Screen.Stage.FindAll<LevelScrollRect>().Single().rectTransform.Object;

    [Fact]
    public void Level_path_in_the_lobby_advances_once_after_a_won_level()
    {
        var sounds = 0;
        // The sound is recognized by its log line, so this depends on the wording of that message.
        void Count(LogLevel level, string line) => sounds += line.Contains("Playing SFX: level_progression") ? 1 : 0;
        Log.LineWritten += Count;
        GoHomeFrom(won: 8);
        // "Complete" and "Unlocked" are the states of a path that has just advanced. On the second
        // visit, the same levels must be "Completed" and "CurrentLevel", which shows that the
        // advance isn't repeated.
        Assert.Equal(["Completed", "Complete", "Unlocked", "Locked"], StatesOf(7, 8, 9, 10));

        game.GoToBoard();
        game.GoTo(ScreenType.MainMenu);
        Log.LineWritten -= Count;
        Assert.Equal(["Completed", "Completed", "CurrentLevel", "Locked"], StatesOf(7, 8, 9, 10));
        Assert.Equal(1, sounds);
        Assert.Contains("Resume 9", game.Texts);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, true)]
    [InlineData(-1, false)]
    public void Calendar_opens_at_its_level_even_if_its_announcement_was_missed(int levels, bool isOpen)
    {
        // The offset is relative to the unlock level: 0 is the first level with an open calendar,
        // and -1 is the last one without.
        SaveManager.CurrentLevel = DailyChallengeManager.Instance.UnlockLevel + levels;
        // Keeps the popup that introduces color levels from covering the calendar's button.
        SaveManager.IsColorLevelSplashShown = true;
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
        game.WaitFor(
            () => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && GameManager.AcceptInput,
            "the lobby"
        );
        var button = game.Screen.Stage.FindAll<DailyChallengeLobbyView>().Single();
        game.WaitFor(() => game.Screen.Stage.Pointer.CanClick(button.Object), "the calendar's button");
        Assert.False(PopUpsManager.PopUpOpen);
        game.Screen.Tap(TestGame.PositionOf(button));
        game.Wait(0.2);

        Assert.Equal(isOpen, PopUpsManager.IsOpen<DailyChallengePopUpView>());
        // Opening the calendar with its button doesn't count as having seen the announcement.
        Assert.False(DailyChallengeManager.Instance.IsSplashShown);
    }

    [Fact]
    public void Event_button_looks_locked_until_the_event_is_announced()
    {
        game.GoTo(ScreenType.MainMenu);
        var button = game.Screen.Stage.FindAll<SeasonEventLobbyView>(includeInactive: true).Single();
        button.IsShown = true;
        // The level is reached but the button isn't unlocked, which is the state before the
        // announcement. It must show the lock and not ask for a level that the player already has.
        button.SetUnlockLevel(18, isReached: true);
        button.SetUnlocked(false, instant: true);
        game.Wait(0.5);

        Assert.Contains(button.Object.FindAll<Picture>(), static picture => picture.Name == "lock");
        Assert.DoesNotContain("Level 18", game.Texts);
    }

    [Fact]
    public void Level_path_in_the_lobby_starts_with_level_1()
    {
        game.GoTo(ScreenType.MainMenu);
        Assert.Equal(Enumerable.Range(1, 11).Select(number => $"{number}"), NumbersOnPath);
    }

    /// <summary>
    /// At level 9, a drag by 100 stays where it was released, while 500 in either direction returns
    /// to 200. At level 2, the path is already at its end, so even 100 returns to 0.
    /// </summary>
    [Theory]
    [InlineData(9, 100, 100)]
    [InlineData(9, 500, 200)]
    [InlineData(9, -500, -200)]
    [InlineData(2, 100, 0)]
    public void Level_path_in_the_lobby_springs_back_when_dragged_beyond_its_ends(
        int level,
        float distance,
        float expected
    )
    {
        SaveManager.CurrentLevel = level;
        game.GoTo(ScreenType.MainMenu);
        var center = new Vector2(540, 1148);

        game.Screen.Stage.Pointer.Press(center);
        game.Wait();
        // The drag is spread over many frames. The divisor is a float because an integer division
        // would give 0 until the last step.
        for (var step = 0; step <= 50; step++)
        {
            game.Screen.Stage.Pointer.Move(center + new Vector2(step / 50f * distance, 0));
            game.Wait();
        }

        // While the pointer is still down, the path follows a short drag almost fully, but a drag
        // by 500 moves it by no more than 300.
        Assert.InRange(MathF.Abs(Path.Box.Position.X), 80, 300);
        game.Release();
        game.Wait(1);
        Assert.Equal(expected, Path.Box.Position.X, 15f);
    }

    [Theory]
    [InlineData(PlayButtonState.Hard, LocallyKeys.HARD)]
    [InlineData(PlayButtonState.Color, LocallyKeys.COLOR_LEVELS)]
    public void Play_button_announces_the_type_of_a_special_level(PlayButtonState state, string tag)
    {
        game.GoTo(ScreenType.MainMenu);
        var button = game.Screen.Stage.FindAll<PlayButtonView>().Single();
        // Sets the look directly, so no level of this type has to be loaded.
        button.ShowArt(state);
        Assert.Contains(tag, button.Object.FindAll<Caption>().Select(static text => text.Words));
    }

    [Fact]
    public void Locked_level_cannot_be_started_from_the_lobby()
    {
        GoHomeFrom(won: 8);
        game.Screen.Tap("10");
        game.Wait(1);
        Assert.Equal((9, TransitionScreenType.Lobby), (TestGame.Level, ScreenTransitionManager.CurrentScreen));

        var starts = new List<ScreenTransitionEvent>();
        var ear = new EventListener<ScreenTransitionEvent>(starts.Add);
        // Subscribes only now, so the transition that led to the lobby isn't counted. Both taps
        // and the way to the board together may cause just one event.
        EventManager.Instance.Subscribe(ear);
        game.Tap("Level 9");
        game.Screen.Tap(new Vector2(540, 1480));
        game.GoToBoard();
        Assert.Single(starts);
    }

    [Fact]
    public void Clicking_the_current_level_on_the_path_starts_it()
    {
        GoHomeFrom(won: 8);
        game.CloseLobbyPopups();
        game.Screen.Tap("9");
        game.WaitFor(static () => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay, "the board");
        Assert.Equal(9, PlayButton.LevelToLoad);
    }

    [Fact]
    public void Popup_that_introduces_color_levels_starts_the_first_color_level()
    {
        // Winning level 7 makes level 8 the current one, which is the first color level.
        GoHomeFrom(won: 7);
        game.Wait(1);
        Assert.Contains("Colour levels", game.Texts);
        game.Tap("Play");
        game.WaitFor(
            () => LevelManager.Instance.CurrentLoadedLevel is { levelNumber: 8 } && GameManager.Instance.IsGameActive,
            "level 8"
        );
        Assert.True(SaveManager.IsColorLevelSplashShown);
    }

    [Fact]
    public void Lobby_popup_does_not_open_after_the_player_has_already_started_a_level()
    {
        // After 0.7 seconds, the popup is still pending. The 4 seconds after the tap are more than
        // enough for it to open if it weren't cancelled.
        GoHomeFrom(won: 7, stay: 0.7);
        game.Tap("Level 8");
        game.Wait(4);
        Assert.Equal(
            (TransitionScreenType.Gameplay, false),
            (ScreenTransitionManager.CurrentScreen, PopUpsManager.IsOpen<ColorLevelSplashPopup>())
        );
        Assert.False(SaveManager.IsColorLevelSplashShown);

        // Color levels aren't new anymore to a player who has won one.
        game.GoToBoard();
        game.Solve();
        game.GoToLobby();
        // Goes back to the level at which the popup would open, so only the earlier win can
        // prevent it.
        SaveManager.CurrentLevel = 8;
        game.GoTo(ScreenType.MainMenu);
        game.Wait(3);
        Assert.Contains("Level 8", game.Texts);
        Assert.False(PopUpsManager.IsOpen<ColorLevelSplashPopup>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Background_stays_dimmed_between_two_automatic_popups(bool isLobbyVisible)
    {
        game.GoTo(ScreenType.MainMenu);
        game.Wait(2);
        // The queue isn't awaited, because each Open lasts until its popup has finished and the
        // test itself has to close it.
        PresentationQueue.Instance.RunInOrder([Open, Prepare, Open], default).Forget();
        game.WaitForPopup();
        PopUpsManager.CurrentPopUp!.Close();
        // Ends within the 5 seconds of Prepare, so the check looks at the gap between the two
        // popups.
        game.Wait(4);
        Assert.Equal(!isLobbyVisible, IsDimmed());
        game.WaitForPopup();
        PopUpsManager.CurrentPopUp!.Close();
        game.Wait(1);
        Assert.False(IsDimmed());

        bool IsDimmed() => game.Screen.Stage.FindAll<DimmerController>().Single().BaseDimmer.Shape.Enabled;

        static Task Open(CancellationToken token) => PopUpsManager.ShowPopUp(PopUpType.Settings)!.Finished;

        // Both cases take equally long. Only WaitUndimmed tells the queue to show the lobby in the
        // meantime.
        Task Prepare(CancellationToken token) =>
            isLobbyVisible
                ? PresentationQueue.Instance.WaitUndimmed(Frame.Delay(5, token), token)
                : Frame.Delay(5, token);
    }

    [Fact]
    public void Level_milestone_gift_is_not_lost_at_midnight_if_the_backend_does_not_respond()
    {
        // The fault must be set before a game starts, so the game from the field initializer is
        // replaced.
        game.Dispose();
        TestGame.SetFault("getMyPersonalizationAsync", TestGame.Silent);
        game = new();
        // The chained assignment gives both settings the value 10, the level that the player
        // reaches by winning level 9.
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones[0].level = ConfigController
            .Instance.GetConfig<GameplaySettings>()
            .giftLevelMilestone = 10;
        game.Open(9);
        game.Solve();
        // The day changes after the win but before the lobby appears, so the gift has to survive
        // the change.
        CalendarOffset.Days = 1;
        game.GoToLobby();
        game.Wait(3);
        Assert.True(PopUpsManager.IsOpen<GiftPopup>());
    }

    [Fact]
    public void Automatic_popup_waits_until_the_player_closes_their_own_popup()
    {
        GoHomeFrom(won: 7, stay: 0.7);
        var settings = game.Open(PopUpType.Settings);
        game.Wait(2);
        Assert.False(PopUpsManager.IsOpen<ColorLevelSplashPopup>());
        settings.Close();
        // The lobby is visible for 0.7 seconds before and 0.5 seconds after the player's popup.
        // Neither is enough for the one-second delay, but together they are.
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<ColorLevelSplashPopup>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void First_automatic_popup_opens_a_second_after_the_player_can_see_the_lobby(bool isCovered)
    {
        // With no stay, none of the delay has passed when the measurement is prepared.
        GoHomeFrom(won: 7, stay: 0);
        if (isCovered)
        {
            var settings = game.Open(PopUpType.Settings);
            game.Wait(1);
            settings.Close();
            game.WaitFor(() => !settings.IsActiveAndEnabled, "the lobby");
        }
        else
        {
            // The lobby counts as visible once no transition screen covers it anymore.
            game.WaitFor(static () => TransitionScreen.Up == null, "the lobby");
        }

        var start = game.Screen.Time.Seconds;
        game.WaitFor(PopUpsManager.IsOpen<ColorLevelSplashPopup>, "the popup");
        Assert.Equal(1, game.Screen.Time.Seconds - start, 0.1);
    }

    [Fact]
    public void Popup_opened_by_the_player_accepts_input_while_automatic_popups_are_pending()
    {
        GoHomeFrom(won: 7, stay: 0.3);
        Assert.True(PopUpsManager.ShowPopUp(PopUpType.Settings)!.InputEnabled);
    }

    [Fact]
    public void Enter_key_in_the_lobby_starts_the_level_if_no_other_button_is_selected()
    {
        GoHomeFrom(won: 8);
        game.CloseLobbyPopups();
        // The test selects nothing beforehand, so the key has to act on the play button.
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(1);
        game.GoToBoard();
        Assert.Equal(9, LevelManager.Instance.CurrentLoadedLevel!.levelNumber);
    }

    [Fact]
    public void Lobby_can_be_used_with_the_arrow_keys_and_the_Escape_key()
    {
        // Brings back the daily goals that the constructor disabled. The flags in the next line
        // mark their introduction as done.
        ConfigController.Instance.GetConfig<GameplaySettings>().dailyGoals = 5;
        SaveManager.IsDailyGoalSplashFTUECompleted = SaveManager.IsDailyGoalFTUECompleted = true;
        GoHomeFrom(won: 8);
        game.CloseLobbyPopups();
        var pointer = game.Screen.Stage.Pointer;
        var goals = game.Screen.Stage.FindAll<DailyGoalsUIController>().Single();
        PressArrowKey(Vector2.UnitY);
        Assert.NotNull(pointer.Selected?.Get<PlayButton>());
        for (var steps = 0; !goals.IsExpanded; steps++)
        {
            // Fails after six presses instead of looping forever if the goals can't be reached.
            Assert.InRange(steps, 0, 5);
            PressArrowKey(-Vector2.UnitY);
            // The selected object can be a part of the goals, so the objects above it are searched
            // too.
            if (Sight.VisibleGraphic.Above(pointer.Selected!).Contains(goals.Object))
            {
                pointer.ClickSelected();
                game.Wait(0.5);
            }
        }

        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.False(goals.IsExpanded);

        void PressArrowKey(Vector2 direction)
        {
            pointer.StepSelection(direction);
            game.Wait(0.2);
        }
    }

    [Fact]
    public void Level_restart_event_is_ignored_after_the_player_returned_to_the_lobby()
    {
        game.GoTo(ScreenType.MainMenu);
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        game.Wait(2);
        Assert.Empty(WordManager.Instance.words);

        // Returning to the lobby during the transition doesn't block the play button.
        game.Screen.Stage.FindAll<PlayButton>().Single().OnClick();
        // Turns back without waiting for the transition that the click started.
        game.GoTo(ScreenType.MainMenu);
        game.GoToBoard();
        Assert.NotEmpty(WordManager.Instance.words);
    }

    [Fact]
    public void Level_selection_screen_can_start_any_level()
    {
        game.GoTo(ScreenType.MainMenu);
        game.Screen.Stage.FindAll<MainMenuManager>().Single().LoadLevelSelectScreen();
        game.Wait(0.5);
        game.Tap("25");
        game.WaitFor(() => LevelManager.Instance.CurrentLoadedLevel?.levelNumber == 25, "level 25");
        Assert.Equal(25, TestGame.Level);
        game.GoTo(ScreenType.MainMenu);
        // Only texts on the path are read, so numbers of the selection screen don't matter.
        Assert.DoesNotContain("60", NumbersOnPath);
    }

    [Fact]
    public void Transition_between_lobby_and_board_takes_less_than_a_second()
    {
        game.Open(8);
        // The lower limit also catches a transition that never started, since the wait would then
        // end at once.
        Assert.InRange(
            TimeTo(() => EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, true))),
            0.5,
            0.9
        );
        game.Wait(5);
        Assert.True(game.IsAtRest());
        Assert.InRange(TimeTo(() => game.Screen.Stage.FindAll<PlayButton>().Single().OnClick()), 0.5, 0.9);

        double TimeTo(Action go)
        {
            var start = game.Screen.Time.Seconds;
            // The transition screen is inactive before the change starts, so inactive objects must
            // be included.
            var transition = game.Screen.Stage.FindAll<TransitionScreen>(includeInactive: true).Single();
            go();
            game.WaitFor(() => !transition.Object.Active, "the end of the transition");
            return game.Screen.Time.Seconds - start;
        }
    }

    [Fact]
    public void Idle_game_runs_no_extra_frames_after_many_screen_changes()
    {
        SaveManager.CurrentLevel = 21;
        DailyChallengeManager.Instance.IsSplashShown = true;
        DailyChallengeManager.Instance.IsFtueCompleted = true;
        game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
        // The first visit comes before the first count, so anything that is created only once is
        // already part of the baseline. What each further visit leaves running would add up over
        // ten rounds and exceed the margin of 5 frames.
        VisitAllScreens();
        var first = CountFramesPerMinute();
        for (var round = 0; round < 10; round++)
        {
            VisitAllScreens();
        }

        Assert.InRange(CountFramesPerMinute(), 0, first + 5);

        void VisitAllScreens()
        {
            game.GoTo(ScreenType.Gameplay);
            game.GoTo(ScreenType.MainMenu);
            CloseAll();
            foreach (
                var open in (Action[])
                    [
                        SeasonEventManager.Instance.OpenEventWindow,
                        static () => PopUpsManager.ShowPopUp<DailyChallengePopUpView>(),
                        static () => PopUpsManager.ShowPopUp(PopUpType.Settings),
                    ]
            )
            {
                open();
                CloseAll();
            }
        }

        void CloseAll()
        {
            // Waits before each check, because closing one popup can let another one open.
            for (game.Wait(2); PopUpsManager.PopUpOpen; game.Wait(2))
            {
                game.Screen.Stage.FindAll<PopUp>().Last().Close();
            }
        }

        int CountFramesPerMinute()
        {
            game.Wait(10);
            var frames = 0;
            for (var end = game.Screen.Time.Seconds + 60; game.Screen.Time.Seconds < end; frames++)
            {
                // Jumps to the time at which the stage wants its next frame. Null means that it
                // wants none, so the whole minute passes in one step. The lower limit guarantees
                // progress: a stage that always wants a frame gets about 3600 per minute.
                game.Screen.Time.Advance(
                    Math.Clamp(game.Screen.Stage.UntilNextFrame(drawn: false) ?? 60, 1 / 60.0, 60)
                );
                game.Screen.Stage.RunFrame(null);
            }

            return frames;
        }
    }

    [Theory]
    [InlineData(2, TransitionScreenType.Gameplay)]
    [InlineData(4, TransitionScreenType.Lobby)]
    public void Game_starts_in_the_lobby_after_the_first_levels(int level, TransitionScreenType expected)
    {
        game.Open(level);
        // Simulates a restart: the old game ends, the saved values are read again, and a new game
        // starts from the boot scene.
        game.Dispose();
        files.ReloadValues();
        game = new(BootScene.Build());
        game.WaitFor(() => game.Screen.Stage.SceneName == "Gameplay", "the game");
        game.Wait(1);
        Assert.Equal(expected, ScreenTransitionManager.CurrentScreen);
        Assert.Equal(expected == TransitionScreenType.Lobby, game.Texts.Contains($"Resume {level}"));
    }

    public void Dispose()
    {
        // These values are static and would otherwise affect later tests.
        CalendarOffset.Days = 0;
        TestGame.SetBackend(TestGame.FastBackend);
        game.Dispose();
        files.Dispose();
    }

    /// <summary>
    /// Wins the given level, so the current level is one higher afterwards. The default stay is
    /// longer than the delay of automatic popups; tests that need a pending popup pass less.
    /// </summary>
    private void GoHomeFrom(int won, double stay = 1.5)
    {
        game.Open(won);
        game.Solve();
        game.GoToLobby();
        game.Wait(stay);
    }

    /// <summary>
    /// Texts that aren't whole numbers are skipped.
    /// </summary>
    private IEnumerable<string> NumbersOnPath =>
        game.Screen.TextsOf(Path).Where(static text => int.TryParse(text, out _));

    /// <summary>
    /// Reads the animator state of the objects named after the levels, in the order of the
    /// arguments. A level that isn't on the path makes the test fail.
    /// </summary>
    private IEnumerable<string> StatesOf(params int[] levels) =>
        levels.Select(number => Path.Find($"Level_{number}")!.Get<Animator>()!.CurrentState);
}
