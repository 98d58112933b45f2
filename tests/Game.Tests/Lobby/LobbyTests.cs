namespace Lexora.Game.Tests.Lobby;

public sealed class LobbyTests : IDisposable
{
    private readonly OwnFiles files = new();
    private PlayedGame game = new();

    /// <summary>The lobby alone, without what it gives.</summary>
    public LobbyTests()
    {
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        (settings.dailyGoals, settings.progressBarGift) = (0, 0);
    }

    private SceneObject Path => game.Screen.Stage.FindAll<LevelScrollRect>().Single().rectTransform.Object;

    [Fact]
    public void After_a_won_level_the_path_moves_on_once()
    {
        var steps = 0;
        void Count(LogLevel level, string line) => steps += line.Contains("Playing SFX: level_progression") ? 1 : 0;
        Log.LineWritten += Count;
        GoHomeFrom(won: 8);
        Assert.Equal(["Completed", "Complete", "Unlocked", "Locked"], StatesOf(7, 8, 9, 10));

        game.GoToBoard();
        game.GoTo(ScreenType.MainMenu);
        Log.LineWritten -= Count;
        Assert.Equal(["Completed", "Completed", "CurrentLevel", "Locked"], StatesOf(7, 8, 9, 10));
        Assert.Equal(1, steps);
        Assert.Contains("Resume 9", game.Texts);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_path_begins_with_the_first_level()
    {
        game.GoTo(ScreenType.MainMenu);
        Assert.Equal(Enumerable.Range(1, 11).Select(number => $"{number}"), NumbersOnPath);
    }

    [Theory]
    [InlineData(9, 100, 100)]
    [InlineData(9, 500, 200)]
    [InlineData(9, -500, -200)]
    [InlineData(2, 100, 0)]
    public void The_path_can_be_pulled_aside_and_springs_back(int level, float pull, float rest)
    {
        SaveManager.CurrentLevel = level;
        game.GoTo(ScreenType.MainMenu);
        var middle = new Vector2(540, 1148);

        game.Screen.Stage.Pointer.Press(middle);
        game.Wait();
        for (var step = 0; step <= 50; step++)
        {
            game.Screen.Stage.Pointer.Move(middle + new Vector2(step / 50f * pull, 0));
            game.Wait();
        }

        Assert.InRange(MathF.Abs(Path.Box.Position.X), 80, 300);
        game.Release();
        game.Wait(1);
        Assert.Equal(rest, Path.Box.Position.X, 15f);
    }

    [Fact]
    public void A_level_on_the_path_takes_no_press_and_the_play_button_only_one()
    {
        GoHomeFrom(won: 8);
        game.Screen.Tap("10");
        game.Wait(1);
        Assert.Equal((9, TransitionScreenType.Lobby), (PlayedGame.Level, ScreenTransitionManager.CurrentScreen));

        var starts = new List<ScreenTransitionEvent>();
        var ear = new Ear<ScreenTransitionEvent>(starts.Add);
        EventManager.Instance.Subscribe(ear);
        game.Tap("Level 9");
        game.Screen.Tap(new Vector2(540, 1480));
        game.GoToBoard();
        Assert.Single(starts);
    }

    [Fact]
    public void The_golden_level_of_the_path_does_what_the_play_button_does()
    {
        GoHomeFrom(won: 8);
        game.AnswerLobby();
        game.Screen.Tap("9");
        game.WaitFor(static () => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay, "the board");
        Assert.Equal(9, PlayButton.LevelToLoad);
    }

    [Fact]
    public void The_first_colour_level_is_introduced_and_then_begins()
    {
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
    public void Who_plays_on_at_once_is_not_followed_to_the_board_by_what_the_lobby_had_to_say()
    {
        GoHomeFrom(won: 7, stay: 0.7);
        game.Tap("Level 8");
        game.Wait(4);
        Assert.Equal(
            (TransitionScreenType.Gameplay, false),
            (ScreenTransitionManager.CurrentScreen, PopUpsManager.IsOpen<ColorLevelSplashPopup>())
        );
        Assert.False(SaveManager.IsColorLevelSplashShown);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Between_two_popups_it_stays_dark_however_long_the_next_one_takes_unless_the_lobby_is_to_be_seen(
        bool isSeen
    )
    {
        game.GoTo(ScreenType.MainMenu);
        game.Wait(2);
        PresentationQueue.Instance.RunInOrder([Open, Prepare, Open], default).Forget();
        game.WaitForPopup();
        PopUpsManager.CurrentPopUp!.Close();
        game.Wait(4);
        Assert.Equal(!isSeen, IsDark());
        game.WaitForPopup();
        PopUpsManager.CurrentPopUp!.Close();
        game.Wait(1);
        Assert.False(IsDark());

        bool IsDark() => game.Screen.Stage.FindAll<DimmerController>().Single().BaseDimmer.Shape.Enabled;

        static Task Open(CancellationToken token) => PopUpsManager.ShowPopUp(PopUpType.Settings)!.Finished;

        Task Prepare(CancellationToken token) =>
            isSeen ? PresentationQueue.Instance.WaitUndimmed(Frame.Delay(5, token), token) : Frame.Delay(5, token);
    }

    [Fact]
    public void After_midnight_no_gift_waits_for_a_silent_backend()
    {
        game.Dispose();
        PlayedGame.SetFault("getMyPersonalizationAsync", PlayedGame.Silent);
        game = new();
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones[0].level = ConfigController
            .Instance.GetConfig<GameplaySettings>()
            .giftLevelMilestone = 10;
        game.Open(9);
        game.Solve();
        CalendarOffset.Days = 1;
        game.GoToLobby();
        game.Wait(3);
        Assert.True(PopUpsManager.IsOpen<GiftPopup>());
    }

    [Fact]
    public void What_the_lobby_has_to_say_waits_for_a_player_who_is_busy()
    {
        GoHomeFrom(won: 7, stay: 0.7);
        var settings = game.Open(PopUpType.Settings);
        game.Wait(2);
        Assert.False(PopUpsManager.IsOpen<ColorLevelSplashPopup>());
        settings.Close();
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<ColorLevelSplashPopup>());
    }

    [Fact]
    public void What_the_player_opens_while_he_is_to_look_around_listens_at_once()
    {
        GoHomeFrom(won: 7, stay: 0.3);
        Assert.True(PopUpsManager.ShowPopUp(PopUpType.Settings)!.InputEnabled);
    }

    [Fact]
    public void Enter_key_starts_the_level_from_the_lobby_without_an_arrow_key()
    {
        GoHomeFrom(won: 8);
        game.AnswerLobby();
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(1);
        game.GoToBoard();
        Assert.Equal(9, LevelManager.Instance.CurrentLoadedLevel!.levelNumber);
    }

    [Fact]
    public void The_keyboard_comes_to_the_play_button_first_and_out_of_the_goals_again()
    {
        ConfigController.Instance.GetConfig<GameplaySettings>().dailyGoals = 5;
        SaveManager.IsDailyGoalSplashFTUECompleted = SaveManager.IsDailyGoalFTUECompleted = true;
        GoHomeFrom(won: 8);
        game.AnswerLobby();
        var (keys, goals) = (game.Screen.Stage.Pointer, game.Screen.Stage.FindAll<DailyGoalsUIController>().Single());
        Step(Vector2.UnitY);
        Assert.NotNull(keys.Selected?.Get<PlayButton>());
        for (var steps = 0; !goals.IsExpanded; steps++)
        {
            Assert.InRange(steps, 0, 5);
            Step(-Vector2.UnitY);
            if (Sight.SeenPart.Above(keys.Selected!).Contains(goals.Object))
            {
                keys.ClickSelected();
                game.Wait(0.5);
            }
        }

        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.False(goals.IsExpanded);

        void Step(Vector2 way)
        {
            keys.Step(way);
            game.Wait(0.2);
        }
    }

    [Fact]
    public void In_the_lobby_no_level_begins_but_by_the_play_button()
    {
        game.GoTo(ScreenType.MainMenu);
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        game.Wait(2);
        Assert.Empty(WordManager.Instance.words);

        // Who turns back at once can start all the same.
        game.Screen.Stage.FindAll<PlayButton>().Single().OnClick();
        game.GoTo(ScreenType.MainMenu);
        game.GoToBoard();
        Assert.NotEmpty(WordManager.Instance.words);
    }

    [Fact]
    public void Any_level_can_be_started_from_the_hidden_list()
    {
        game.GoTo(ScreenType.MainMenu);
        game.Screen.Stage.FindAll<MainMenuManager>().Single().LoadLevelSelectScreen();
        game.Wait(0.5);
        game.Tap("25");
        game.WaitFor(() => LevelManager.Instance.CurrentLoadedLevel?.levelNumber == 25, "level 25");
        Assert.Equal(25, PlayedGame.Level);
        game.GoTo(ScreenType.MainMenu);
        Assert.DoesNotContain("60", NumbersOnPath);
    }

    [Fact]
    public void Home_and_back_take_less_than_a_second_and_then_all_is_still()
    {
        game.Open(8);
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
            var (start, cover) = (
                game.Screen.Time.Seconds,
                game.Screen.Stage.FindAll<TransitionScreen>(includeInactive: true).Single()
            );
            go();
            game.WaitFor(() => !cover.Object.Active, "the cover to sink");
            return game.Screen.Time.Seconds - start;
        }
    }

    [Fact]
    public void A_resting_game_wakes_no_more_often_however_many_times_the_player_has_been_everywhere()
    {
        (
            SaveManager.CurrentLevel,
            DailyChallengeManager.Instance.IsSplashShown,
            DailyChallengeManager.Instance.IsFtueCompleted
        ) = (21, true, true);
        game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
        GoAround();
        var first = WakesInAMinute();
        for (var round = 0; round < 10; round++)
        {
            GoAround();
        }

        Assert.InRange(WakesInAMinute(), 0, first + 5);

        void GoAround()
        {
            game.GoTo(ScreenType.Gameplay);
            game.GoTo(ScreenType.MainMenu);
            CloseAll();
            foreach (
                var place in (Action[])
                    [
                        SeasonEventManager.Instance.OpenEventWindow,
                        static () => PopUpsManager.ShowPopUp<DailyChallengePopUpView>(),
                        static () => PopUpsManager.ShowPopUp(PopUpType.Settings),
                    ]
            )
            {
                place();
                CloseAll();
            }
        }

        void CloseAll()
        {
            for (game.Wait(2); PopUpsManager.PopUpOpen; game.Wait(2))
            {
                game.Screen.Stage.FindAll<PopUp>().Last().Close();
            }
        }

        int WakesInAMinute()
        {
            game.Wait(10);
            var wakes = 0;
            for (var end = game.Screen.Time.Seconds + 60; game.Screen.Time.Seconds < end; wakes++)
            {
                game.Screen.Time.Advance(
                    Math.Clamp(game.Screen.Stage.UntilNextFrame(drawn: false) ?? 60, 1 / 60.0, 60)
                );
                game.Screen.Stage.RunFrame(null);
            }

            return wakes;
        }
    }

    [Theory]
    [InlineData(2, TransitionScreenType.Gameplay)]
    [InlineData(4, TransitionScreenType.Lobby)]
    public void The_next_start_leads_to_the_lobby_once_the_player_knows_the_game(int level, TransitionScreenType first)
    {
        game.Open(level);
        game.Dispose();
        files.OpenValues();
        game = new(BootScene.Build());
        game.WaitFor(() => game.Screen.Stage.SceneName == "Gameplay", "the game");
        game.Wait(1);
        Assert.Equal(first, ScreenTransitionManager.CurrentScreen);
        Assert.Equal(first == TransitionScreenType.Lobby, game.Texts.Contains($"Resume {level}"));
    }

    public void Dispose()
    {
        CalendarOffset.Days = 0;
        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        game.Dispose();
        files.Dispose();
    }

    private void GoHomeFrom(int won, double stay = 1.5)
    {
        game.Open(won);
        game.Solve();
        game.GoToLobby();
        game.Wait(stay);
    }

    private IEnumerable<string> NumbersOnPath =>
        game.Screen.TextsOf(Path).Where(static text => int.TryParse(text, out _));

    private IEnumerable<string> StatesOf(params int[] levels) =>
        levels.Select(number => Path.Find($"Level_{number}")!.Get<Animator>()!.CurrentState);
}
