/*
 * Tell runs a test's loop of Act calls and, if something fails, reports what was done before. Act
 * does one thing by chance and waits a little; GoOn, after every 40 actions, demands a way back to
 * a sound board. Kill ends the game and starts the next on the same files, so the game field
 * changes during a test. One random field decides everything, which makes a run repeatable by its
 * seed.
 */
namespace Lexora.Game.Tests.Scenes;

/// <summary>
/// Presses whatever there is, on the board, in the lobby and in popups, too early, twice and while things move, in every language, and
/// ends the game at any moment. LEXORA_TEST_ACTIONS makes thousands out of a few hundred actions, LEXORA_TEST_NEWCOMERS many new players
/// out of a few, LEXORA_TEST_SEED others.
/// </summary>
public sealed partial class RestlessPlayerTests : IDisposable
{
    private const int Remembered = 60;

    /// <summary>Every language has so many.</summary>
    private const int LastLevel = 100;

    /// <summary>Seconds in which a player in a hurry is back at a board, wherever he was.</summary>
    private const double LongestWay = 30;

    private static readonly Vector2[] Arrows = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    private readonly OwnFiles files = new();
    /// <summary>
    /// Exchanged in the test for newcomers, where each case has its own seed.
    /// </summary>
    private Random random = TestRandom.Create(defaultSeed: 1);
    private readonly Queue<string> past = new();
    /// <summary>
    /// Kill puts a new game here, so a stage, screen or hand kept from before would belong to the
    /// dead one.
    /// </summary>
    private PlayedGame game;

    /// <summary>
    /// By now the field initializers have prepared the files. The consent has to be set before the
    /// game is built.
    /// </summary>
    public RestlessPlayerTests()
    {
        // There the player can be asked again at any time.
        PlayedGame.SetConsent("""{ "region": "eu" }""");
        game = new(BootScene.Build()) { IsNewPlayer = true };
    }

    /// <summary>
    /// Starting at seed 1 with three newcomers, the cases are 1, 2 and 3.
    /// </summary>
    public static TheoryData<int> Newcomers =>
        [.. Enumerable.Range(TestRandom.GetSeed(1), Number("LEXORA_TEST_NEWCOMERS", 2))];

    private Stage Stage => game.Screen.Stage;

    /// <summary>
    /// Made anew at each use, so it holds the game and the random of this moment.
    /// </summary>
    private ClumsyHand Hand => new(game.Screen, random);

    [Fact]
    public void Whatever_is_pressed_the_game_goes_on() =>
        Tell(() =>
        {
            // Counts down to 0 inclusive: 400 gives 401 actions, and the last is followed by GoOn
            // whatever number was set.
            for (var action = Number("LEXORA_TEST_ACTIONS", 400); action >= 0; action--)
            {
                Act();
                Assert.Empty(game.Errors);
                if (action % 40 == 0)
                {
                    GoOn();
                }
            }
        });

    [Theory]
    [MemberData(nameof(Newcomers))]
    public void No_lesson_locks_a_new_player_in(int seed) =>
        Tell(() =>
        {
            random = new(seed);
            game.IsNewPlayer = true;
            game.AnswerUntil(static () => PopUpsManager.IsOpen<FTUEFirstOpenPopup>(), "the welcome");
            // At least one action and at most 60, because 0 is counted too.
            for (var action = random.Next(60); action >= 0; action--)
            {
                Act();
                Assert.Empty(game.Errors);
            }

            Note("the first level");
            // The check comes before the move, so 41 drags are allowed, and the test fails if
            // level 1 is still open after them. If the level was already won by chance, nothing is
            // left to do.
            for (var moves = 0; PlayedGame.Level == 1; moves++)
            {
                Assert.InRange(moves, 0, 40);
                game.GoToBoard();
                Hand.DragWell();
            }
        });

    /// <summary>
    /// The game is ended while its files are still there. Consent is shared by all tests, so it
    /// must not stay as the constructor set it.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        PlayedGame.SetConsent(PlayedGame.NobodyAsks);
        files.Dispose();
    }

    /// <summary>
    /// Only an unset variable falls back to the given number; a value that is no whole number
    /// throws.
    /// </summary>
    private static int Number(string name, int otherwise) =>
        int.Parse(Environment.GetEnvironmentVariable(name) ?? $"{otherwise}");

    /// <summary>Whatever goes wrong, it must be known after what.</summary>
    private void Tell(Action play)
    {
        try
        {
            play();
        }
        catch (Exception exception)
        {
            // Assert.Fail throws a new exception, so the first one is written out in full, or its
            // stack trace would be lost.
            Assert.Fail($"{exception.Message}\nAfter:\n{string.Join('\n', past)}\n{exception}");
        }
    }

    private void Act()
    {
        // The cases are tried from top to bottom, and a failed guard passes the value on. 16 and
        // 17 become a drag unless their second draw succeeds, and so do 9 to 15 when there is no
        // button. Only 20 to 23 are left for good drags, 4 in 24.
        switch (random.Next(24))
        {
            case 0:
                Note("another window");
                Stage.Resize(random.Next(300, 1400), random.Next(400, 1400));
                break;
            case 1:
                Note("away and back");
                Stage.NotifyFocus(false);
                Stage.NotifyFocus(true);
                break;
            case 2:
                Note("hidden");
                Stage.NotifyPause(true);
                game.Wait(0.3);
                Stage.NotifyPause(false);
                break;
            case 3 or 4:
                Note("Escape");
                Stage.PressBack();
                break;
            case 5 or 6:
                Stage.Pointer.Step(Arrows[random.Next(Arrows.Length)]);
                game.Wait();
                // Written after the step and the wait, so that it names what Enter will hit.
                Note($"Enter on {Stage.Pointer.Selected?.Name}");
                Stage.Pointer.ClickSelected();
                break;
            case < 9:
                Tap(new(random.Next(1080), random.Next(1920)));
                break;
            case < 16 when Stage.FindAll<OrreryButton>().ToList() is { Count: > 0 } buttons:
                Tap(PlayedGame.PlaceOf(buttons[random.Next(buttons.Count)]));
                break;
            case 16 when random.Next(6) == 0:
                Kill();
                break;
            // Asks for more than 1, so there is something to take away: of 12 moves, 11 are
            // consumed.
            case 17 when random.Next(3) == 0 && EnergyManager.Instance is { CurrentEnergy: > 1 } moves:
                Note("one move left");
                moves.ConsumeEnergy(moves.CurrentEnergy - 1);
                break;
            case < 20:
                Note("a drag");
                Hand.DragAnything();
                break;
            default:
                Note("a good drag");
                Hand.DragWell();
                break;
        }

        // Two draws in six don't wait, three wait less than 0.4 seconds, and one waits up to 3, or
        // up to 15 while an ad is open. Short waits let actions overlap, and long ones let things
        // come to an end.
        game.Wait(
            random.Next(6) switch
            {
                < 2 => 0,
                < 5 => 0.4 * random.NextDouble(),
                _ => (AdNetwork.Instance.Screen.IsOpen ? 15 : 3) * random.NextDouble(),
            }
        );
    }

    /// <summary>Presses once or twice, and never through a popup.</summary>
    private void Tap(Vector2 place)
    {
        // Asked before the press, since afterwards something else may lie there.
        var touched = Stage.Pointer.ObjectAt(place);
        Note($"a press on {touched?.Name}");
        if (
            touched != null
            && Stage.FindAll<PopUp>().Any(static popUp => popUp is { VirtuallyClosed: false } and not BoardTutorial)
        )
        {
            // While a popup blocks the screen, a press may only reach a popup, the transition
            // screen or something on the banner layer and above.
            Assert.True(
                Pointer.HandlerOf<PopUp>(touched) != null
                    || Pointer.HandlerOf<TransitionScreen>(touched) != null
                    || IsAbovePopups(touched),
                $"{touched.Name} can be pressed through a popup."
            );
        }

        game.Screen.Tap(place);
        // In one case out of four a second press follows at once, as from an impatient finger.
        if (random.Next(4) == 0)
        {
            game.Screen.Tap(place);
        }
    }

    /// <summary>
    /// One ancestor in a high enough group is sufficient. Without a group the comparison with null
    /// is false, so the search goes on upwards and ends with false above the root.
    /// </summary>
    private static bool IsAbovePopups(SceneObject? touched) =>
        touched != null && (touched.Get<Group>()?.Order >= Layers.Banner || IsAbovePopups(touched.Parent));

    /// <summary>From wherever the player is there is a way back to a board on which all is right, and a kill brings back the same.</summary>
    private void GoOn()
    {
        Note("to the board");
        var start = game.Screen.Time.Seconds;
        GoToBoard();
        Assert.InRange(game.Screen.Time.Seconds - start, 0, LongestWay);
        // Each draw tries one of four continuations. If its condition doesn't hold, nothing more
        // happens.
        switch (random.Next(4))
        {
            case 0 when GameManager.Instance.CurrentGameType == GameType.MainGame:
                // Taken before Kill, which replaces the state they are read from.
                var (seen, hints) = (PlayedGame.Progress, SaveManager.Hints);
                Kill();
                GoToBoard();

                // What was paid for or earned, but not yet handed over, comes with the next start.
                Assert.True(SaveManager.Hints >= hints, $"Of {hints} hints only {SaveManager.Hints} came back.");
                // The number of hints may have grown, so it is removed from both texts, each with
                // its own number, and all the rest must be equal.
                Assert.Equal(
                    seen.Replace($" {hints} hints", ""),
                    PlayedGame.Progress.Replace($" {SaveManager.Hints} hints", "")
                );
                break;
            case 1 when PlayedGame.Level < LastLevel:
                Note("a later level");
                // From 1 to 11 levels further, but at most LastLevel: from 98, a step of 7 ends at
                // 100.
                game.Open(Math.Min(PlayedGame.Level + random.Next(1, 12), LastLevel));
                break;
            case 2:
                Note("a level won");
                // Stops when no good drag is left, or by a chance of 1 in 30 before each, so the
                // level isn't always finished.
                while (random.Next(30) > 0 && Hand.DragWell())
                {
                    game.Wait(random.NextDouble());
                }

                break;
            case 3 when isWild && PlayedGame.Level > 10:
                Note("to the lobby");
                game.GoTo(ScreenType.MainMenu);
                break;
        }
    }

    private void GoToBoard()
    {
        // Looks again 3 seconds after the board was reached, because a popup or another screen may
        // have come up since, and starts over if so. FTUEColorLevelPopup is accepted as part of
        // the board.
        do
        {
            game.GoToBoard();
            game.Wait(3);
        } while (
            ScreenTransitionManager.CurrentScreen != TransitionScreenType.Gameplay
            || (PopUpsManager.PopUpOpen && !PopUpsManager.IsOpen<FTUEColorLevelPopup>())
        );
        game.WaitFor(() => ClumsyHand.IsBoardAsTheRulesHaveIt, "the board to be as the rules have it");
    }

    private void Kill()
    {
        Note("killed");
        // First the old game ends, then the world changes, so that the new game starts in it;
        // BeginInWorld needs the new game's clock and balance. IsNewPlayer is still taken from the
        // old game, as the field changes only after the initializer.
        files.Kill(game);
        ChangeWorld();
        game = new(BootScene.Build()) { IsNewPlayer = game.IsNewPlayer };
        BeginInWorld();
    }

    private void Note(string what)
    {
        // Without a popup an entry reads "7.25 level 4 : Escape"; the names of several are joined
        // by "+".
        past.Enqueue(
            $"{game.Screen.Time.Seconds:0.00} level {PlayedGame.Level} {string.Join('+', Stage.FindAll<PopUp>().Select(static popUp => popUp.GetType().Name))}: {what}"
        );
        // One entry comes in per call, so taking out one is enough to stay at 60.
        if (past.Count > Remembered)
        {
            past.Dequeue();
        }
    }
}
