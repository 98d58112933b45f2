/*
 * Plays the game from the first start through levels, events, daily challenges and popups while a
 * FrameChecker looks for flickering. Start creates a game with its checker, Do names and performs
 * a step, and End collects the faults before the game is disposed. A test may run several such
 * games and calls Report last, so that one failure lists all faults with the moment at which they
 * appeared.
 */
namespace Lexora.Game.Tests.Sight;

/// <summary>Plays through all parts of the game and checks every frame for flickering.</summary>
public sealed class FlickerTests : IDisposable
{
    private readonly TestFiles files = new();
    /// <summary>
    /// Outlives the single games: each Start makes a new checker, and End adds what the old one has
    /// found.
    /// </summary>
    private readonly List<string> found = [];
    private TestGame game = null!;
    private FrameChecker frameChecker = null!;

    private static SeasonEventManager Event => SeasonEventManager.Instance;

    [Fact]
    public void No_popup_or_text_flickers_in_the_first_21_levels()
    {
        Start("first start");
        game.IsNewPlayer = true;
        game.ClosePopupsUntil(static () => PopUpsManager.IsOpen<FTUEFirstOpenPopup>(), "the welcome");
        game.PlayTutorial();
        // Begins at 2 because the tutorial comes before it. The context changes between the way to
        // a level and the level itself, so a fault can be placed.
        for (var level = 2; level <= 21; level++)
        {
            frameChecker.Context = $"to level {level}";
            game.GoToBoard();
            frameChecker.Context = $"level {level}";
            game.Win();
        }

        End();
        // The second game starts from the progress that the first has saved, and so takes the path
        // of a returning player.
        Start("a known player's start");
        game.GoToLobby();
        game.CloseLobbyPopups();
        game.GoToBoard();
        End();
        Report();
    }

    [Fact]
    public void No_popup_or_text_flickers_in_events_and_daily_challenges()
    {
        // Backend and settings come before Start, because the game reads them while it is created.
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "holidayOffer": 0 }"""
        );
        Start("start");
        game.GoToBoard();
        // Unlock all mechanics that the event's levels use.
        SaveManager.CurrentLevel = 22;
        SaveManager.IsColorLevelSplashShown = true;
        game.WaitFor(static () => Event.IsThemeArtReady || !Event.IsAvailable, "the art of the event");
        Do("to the lobby", () => game.GoTo(ScreenType.MainMenu));
        Do("what the lobby introduces", game.CloseLobbyPopups);
        for (var level = 1; level <= 2; level++)
        {
            Do("the event's window", Event.OpenEventWindow);
            // The instructions come up in front of the window at most until they have been
            // answered, so the second round usually goes straight on.
            if (PopUpsManager.CurrentPopUp is SeasonHowToPlayPopUp)
            {
                Do("how the event is played", () => game.Tap("Continue"));
            }

            Do("from the event's window to its board", () => game.Tap($"Level {level}"));
            game.WaitFor(
                static () =>
                    GameMode.Current is SeasonEventMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
                "the event's level"
            );
            Do("a level of the event", Solve);
            Do("from the event's board to its window", game.GoToLobby);
            // Leaving the event's board leads back to its window. It is closed so that the next
            // round, or the calendar, starts from the lobby.
            Do("out of the event's window", () => PopUpsManager.CurrentPopUp!.Close());
        }

        Do("the calendar's first visit", () => game.Open<DailyChallengePopUpView>());
        Do("the calendar's hints", () => game.Screen.Tap(new Vector2(540, 1880)));
        Do("from the calendar to its board", () => game.Tap("Play"));
        game.WaitFor(
            static () =>
                GameMode.Current is DailyChallengeMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the day's level"
        );
        Do("a day's level", Solve);
        Do("from the day's board to the calendar", game.GoToLobby);
        Do("out of the calendar", () => PopUpsManager.CurrentPopUp!.Close());
        Do("thanks for bought coins", () =>
        {
            PopUpsManager.ShowPopUp<PurchaseSuccessPopup>()!.Initialize(PurchasableItemResolver.Resolve("coins_3")!);
            // This popup gets four seconds on top of the two that Do waits.
            game.Wait(4);
        });
        Do("home from a level", () =>
        {
            game.GoToBoard();
            game.Open(PopUpType.Pause);
            game.Wait(1);
            game.Tap("Home");
        });
        End();
        Report();
    }

    [Fact]
    public void No_popup_flickers_while_opening_or_closing()
    {
        // Comes before Start, so that the game is created with the files prepared for the catalog.
        PopUpCatalog.Prepare(files);
        Start("start");
        game.GoToBoard();
        foreach (var states in PopUpCatalog.States)
        {
            // The filter at the end of this test looks for this text at the start of each fault.
            // Change both together.
            frameChecker.Context = "a popup comes";
            PopUpCatalog.GoThrough(game, [states], static () => { });
            game.Wait(0.3);
            frameChecker.Context = "a popup goes";
            // The list is fixed before anything is closed, because closing changes the stage.
            // Reverse begins with the popup that was added last, and the level's end stays open.
            foreach (
                var open in game
                    .Screen.Stage.FindAll<PopUp>()
                    .Where(static popUp => popUp is { InputEnabled: true } and not LevelEndPopup)
                    .Reverse()
                    .ToList()
            )
            {
                open.Close();
                game.Wait(0.5);
            }
        }

        // Must come before the filter below, as only End brings the checker's faults into the
        // list.
        End();

        // Ignore changes caused by PopUpCatalog, which loads boards without a screen transition and removes some popups
        // without an animation.
        found.RemoveAll(static fault =>
            fault.StartsWith("a popup comes", StringComparison.Ordinal)
            && (
                fault.Contains(": Gameplay/", StringComparison.Ordinal)
                || fault.Contains("grows dark", StringComparison.Ordinal)
            )
        );
        Report();
    }

    [Theory]
    [InlineData(540, 960, PopUpType.Settings)]
    [InlineData(1080, 1920, PopUpType.Pause)]
    public void Close_button_of_a_popup_does_not_move_while_a_switch_is_animated(int width, int height, PopUpType type)
    {
        game = new();
        game.Screen.Resize(width, height);
        var card = game.Open(type);
        game.Wait(1);
        // The place is measured once, before the switch moves. A button that jumps leaves this
        // rectangle, and the pictures differ.
        var close = card.Object.FindAll<Button>().First(static button => button.Object.Name == "close").Box.CanvasRect;
        var before = Picture();
        game.Screen.Tap(TestGame.PositionOf(card.Object.Find<ToggleButton>()!));
        for (var frame = 0; frame < 20; frame++)
        {
            Assert.True(before.AsSpan().SequenceEqual(Picture()), $"The close button has jumped in frame {frame}");
        }

        byte[] Picture()
        {
            using var all = game.Screen.TakeScreenshot();
            var scale = game.Screen.Stage.PixelScale;
            var window = game.Screen.Stage.VisibleRect;
            // Turns canvas units into pixels of the screenshot. With a scale of 0.5 and a window
            // that begins at 0, a button at 900 is found at pixel 450.
            var part = SKRectI.Floor(
                SKRect.Create(
                    scale * (close.Left - window.Left),
                    scale * (close.Top - window.Top),
                    scale * close.Width,
                    scale * close.Height
                )
            );
            using var copy = new SKBitmap(part.Width, part.Height);
            // ReadPixels returns false when the part can't be read, which would otherwise leave
            // pictures that are equal but meaningless.
            Assert.True(all.ReadPixels(copy.Info, copy.GetPixels(), copy.RowBytes, part.Left, part.Top));
            return copy.Bytes;
        }
    }

    public void Dispose()
    {
        // End has often disposed of the game already, so it must bear a second call. Backend and
        // consent are static and are set back for the tests that follow.
        game.Dispose();
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
        files.Dispose();
    }

    private void Start(string moment)
    {
        game = new(BootScene.Build()) { ButtonPressDelay = 1 };
        frameChecker = new(game) { Context = moment };
    }

    /// <summary>
    /// Solves the level. Finishes it move by move if the planned solution no longer fits after a picture merge.
    /// </summary>
    private void Solve()
    {
        game.Solve();
        game.Rest();
        // Stops when the level is completed or no good move is left, so an unsolvable board ends
        // the loop too.
        while (!GameManager.Instance.IsCompleted && SimulatedPlayer.GoodMove is { } move)
        {
            game.Drag(move.Word.SequenceIndex, move.Target.SequenceIndex);
            game.Wait(2);
        }
    }

    /// <summary>Performs an action in the game and waits for its animations.</summary>
    private void Do(string moment, Action step)
    {
        // Set before the step, so that faults during the step and in the two seconds after it
        // carry this name.
        frameChecker.Context = moment;
        step();
        game.Wait(2);
    }

    private void End()
    {
        // The faults are taken over before the game that the checker watches is gone.
        found.AddRange(frameChecker.Found);
        game.Dispose();
    }

    private void Report() => Assert.True(found.Count == 0, string.Join('\n', found));
}
