/*
 * Act makes one random input followed by a random pause, and the tests call it in a loop. Every 40
 * actions, ReturnToBoard proves that play can go on, and Kill replaces the running game by a new
 * one on the same files. All choices come from the random field, so a seed repeats them.
 * AddToHistory records each action, and RunWithHistory puts the latest ones into the message of a
 * failure.
 */
namespace Lexora.Game.Tests.Scenes;

/// <summary>
/// Plays the whole game with random clicks, keys and drags, and kills it at random times. The environment variable
/// LEXORA_TEST_ACTIONS sets the number of actions, LEXORA_TEST_NEWCOMERS the number of simulated new players, and
/// LEXORA_TEST_SEED the first random seed.
/// </summary>
public sealed partial class RandomPlayTests : IDisposable
{
    private const int MaxHistory = 60;

    /// <summary>Every language has at least this many levels.</summary>
    private const int LastLevel = 100;

    /// <summary>Max seconds from any screen to a playable board.</summary>
    private const double MaxTimeToBoard = 30;

    private static readonly Vector2[] ArrowKeys = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    private readonly TestFiles files = new();
    /// <summary>
    /// Not readonly, because the test for new players replaces it by one with its own seed.
    /// </summary>
    private Random random = TestRandom.Create(defaultSeed: 1);
    private readonly Queue<string> history = new();
    /// <summary>
    /// Replaced at each Kill, so nothing may hold on to its screen or stage. Stage and Hand read it
    /// again at each use for this reason.
    /// </summary>
    private TestGame game;

    /// <summary>
    /// The field initializers run first, so the test files are set up before the game is built. The
    /// consent is also set before, because the game starts with it.
    /// </summary>
    public RandomPlayTests()
    {
        // In this region, the consent popup can be opened again from the settings.
        TestGame.SetConsent("""{ "region": "eu" }""");
        game = new(BootScene.Build()) { IsNewPlayer = true };
    }

    /// <summary>
    /// A first seed of 1 and two newcomers give the cases 1 and 2. Each seed is a separate case, so
    /// a failing one can be repeated alone.
    /// </summary>
    public static TheoryData<int> Newcomers =>
        [.. Enumerable.Range(TestRandom.GetSeed(1), GetNumber("LEXORA_TEST_NEWCOMERS", 2))];

    private Stage Stage => game.Screen.Stage;

    private SimulatedPlayer Hand => new(game.Screen, random);

    [Fact]
    public void Game_never_gets_stuck_during_random_play() =>
        RunWithHistory(() =>
        {
            // Includes 0, so 400 means 401 actions, with a return to the board at 400, 360 and so
            // on down to 0. The last action is therefore always followed by that check.
            for (var action = GetNumber("LEXORA_TEST_ACTIONS", 400); action >= 0; action--)
            {
                Act();
                Assert.Empty(game.Errors);
                if (action % 40 == 0)
                {
                    ReturnToBoard();
                }
            }
        });

    [Theory]
    [MemberData(nameof(Newcomers))]
    public void New_player_can_finish_the_first_level_after_random_input(int seed) =>
        RunWithHistory(() =>
        {
            // Replaced before the first random choice, so that the whole case depends on its seed.
            random = new(seed);
            game.IsNewPlayer = true;
            game.ClosePopupsUntil(static () => PopUpsManager.IsOpen<FTUEFirstOpenPopup>(), "the welcome popup");
            // Makes 1 to 60 actions, since Next(60) gives 0 to 59 and the loop includes 0.
            for (var action = random.Next(60); action >= 0; action--)
            {
                Act();
                Assert.Empty(game.Errors);
            }

            AddToHistory("finish the first level");
            // Doesn't run at all if the random input already finished level 1. Otherwise 41 good
            // moves have to be enough: the range check fails when moves reaches 41, which also
            // keeps the loop from running forever.
            for (var moves = 0; TestGame.Level == 1; moves++)
            {
                Assert.InRange(moves, 0, 40);
                game.GoToBoard();
                Hand.MakeGoodMove();
            }
        });

    /// <summary>
    /// The game goes first, while its files still exist. The consent is static, so it is set back
    /// for the tests that follow.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        TestGame.SetConsent(TestGame.NoConsentRequired);
        files.Dispose();
    }

    /// <summary>
    /// An unset variable gives the default, but text that isn't a whole number throws.
    /// </summary>
    private static int GetNumber(string variable, int defaultValue) =>
        int.Parse(Environment.GetEnvironmentVariable(variable) ?? $"{defaultValue}");

    /// <summary>Runs a part of the test. If it fails, adds the last simulated actions to the error message.</summary>
    private void RunWithHistory(Action play)
    {
        try
        {
            play();
        }
        catch (Exception exception)
        {
            // This failure replaces the caught exception, so the full exception with its stack
            // trace is appended after the history.
            Assert.Fail($"{exception.Message}\nAfter:\n{string.Join('\n', history)}\n{exception}");
        }
    }

    private void Act()
    {
        // A value whose guard fails moves on to the next case that fits. So 9 to 15 without any
        // button, and 16 and 17 in most draws, end in a random move. A kill needs 16 and then a 1
        // in 6 chance, which is 1 in 144 actions. Moving a case changes these odds.
        switch (random.Next(24))
        {
            case 0:
                AddToHistory("resize the window");
                Stage.Resize(random.Next(300, 1400), random.Next(400, 1400));
                break;
            case 1:
                AddToHistory("lose and regain the focus");
                Stage.NotifyFocus(false);
                Stage.NotifyFocus(true);
                break;
            case 2:
                AddToHistory("suspend and resume");
                Stage.NotifyPause(true);
                game.Wait(0.3);
                Stage.NotifyPause(false);
                break;
            case 3 or 4:
                AddToHistory("press Escape");
                Stage.PressBack();
                break;
            case 5 or 6:
                Stage.Pointer.StepSelection(ArrowKeys[random.Next(ArrowKeys.Length)]);
                game.Wait();
                // Noted after the step, so the history names the object that is about to be
                // clicked, not the one selected before.
                AddToHistory($"press Enter on {Stage.Pointer.Selected?.Name}");
                Stage.Pointer.ClickSelected();
                break;
            case < 9:
                Tap(new(random.Next(1080), random.Next(1920)));
                break;
            case < 16 when Stage.FindAll<OrreryButton>().ToList() is { Count: > 0 } buttons:
                Tap(TestGame.PositionOf(buttons[random.Next(buttons.Count)]));
                break;
            case 16 when random.Next(6) == 0:
                Kill();
                break;
            // The pattern also covers a missing manager. With more than 1 left, at least 1 is
            // consumed: from 30, it takes 29.
            case 17 when random.Next(3) == 0 && EnergyManager.Instance is { CurrentEnergy: > 1 } moves:
                AddToHistory("leave one move");
                moves.ConsumeEnergy(moves.CurrentEnergy - 1);
                break;
            case < 20:
                AddToHistory("make a random move");
                Hand.MakeRandomMove();
                break;
            default:
                AddToHistory("make a good move");
                Hand.MakeGoodMove();
                break;
        }

        // A third of the actions are followed at once by the next, half by a pause under 0.4
        // seconds, and a sixth by up to 3 seconds. With an open ad screen that last limit is 15,
        // so that an ad has time to go on.
        game.Wait(
            random.Next(6) switch
            {
                < 2 => 0,
                < 5 => 0.4 * random.NextDouble(),
                _ => (AdNetwork.Instance.Screen.IsOpen ? 15 : 3) * random.NextDouble(),
            }
        );
    }

    /// <summary>Clicks once or twice, and checks that popups block clicks on objects below them.</summary>
    private void Tap(Vector2 position)
    {
        // Looked up before the click, because the click can close or move what is there.
        var target = Stage.Pointer.ObjectAt(position);
        AddToHistory($"click {target?.Name}");
        // Popups that are virtually closed, and BoardTutorial, don't count as blocking.
        if (
            target != null
            && Stage.FindAll<PopUp>().Any(static popUp => popUp is { VirtuallyClosed: false } and not BoardTutorial)
        )
        {
            // With a blocking popup open, the target must belong to a popup, to the transition
            // screen, or to a group on the banner layer or higher.
            Assert.True(
                Pointer.HandlerOf<PopUp>(target) != null
                    || Pointer.HandlerOf<TransitionScreen>(target) != null
                    || IsAbovePopups(target),
                $"{target.Name} can be clicked through a popup."
            );
        }

        game.Screen.Tap(position);
        // The second click follows without a wait, before the game has had time to react to the
        // first.
        if (random.Next(4) == 0)
        {
            game.Screen.Tap(position);
        }
    }

    /// <summary>
    /// Climbs through the parents until a group is high enough. An object without a group compares
    /// as false and leaves the answer to its parent; past the root the result is false.
    /// </summary>
    private static bool IsAbovePopups(SceneObject? target) =>
        target != null && (target.Get<Group>()?.Order >= Layers.Banner || IsAbovePopups(target.Parent));

    /// <summary>
    /// Checks that a playable board can be reached from the current screen. Then sometimes kills the game and checks
    /// that it resumes the same board, or continues on another level or in the lobby.
    /// </summary>
    private void ReturnToBoard()
    {
        AddToHistory("return to the board");
        var start = game.Screen.Time.Seconds;
        GoToBoard();
        Assert.InRange(game.Screen.Time.Seconds - start, 0, MaxTimeToBoard);
        // Without a default case, a value whose guard fails just ends the check, and play goes on
        // from the board.
        switch (random.Next(4))
        {
            case 0 when GameManager.Instance.CurrentGameType == GameType.MainGame:
                // Both are read before Kill, because afterwards they describe the restarted game.
                var progress = TestGame.Progress;
                var hints = SaveManager.Hints;
                Kill();
                GoToBoard();

                // Pending rewards and purchases are delivered at the next start, so there can be more hints than
                // before.
                Assert.True(SaveManager.Hints >= hints, $"Only {SaveManager.Hints} of {hints} hints were restored.");
                // The hint counts may differ, so each is cut from its own text: "3 hints" before
                // and "5 hints" after must leave the same rest.
                Assert.Equal(
                    progress.Replace($" {hints} hints", ""),
                    TestGame.Progress.Replace($" {SaveManager.Hints} hints", "")
                );
                break;
            case 1 when TestGame.Level < LastLevel:
                AddToHistory("open a later level");
                // Goes 1 to 11 levels ahead but not past the last: 95 plus 9 becomes 100.
                game.Open(Math.Min(TestGame.Level + random.Next(1, 12), LastLevel));
                break;
            case 2:
                AddToHistory("make good moves");
                // Ends with a chance of 1 in 30 before each move, or when no good move is found.
                while (random.Next(30) > 0 && Hand.MakeGoodMove())
                {
                    game.Wait(random.NextDouble());
                }

                break;
            case 3 when hasFailures && TestGame.Level > 10:
                AddToHistory("go to the lobby");
                game.GoTo(ScreenType.MainMenu);
                break;
        }
    }

    private void GoToBoard()
    {
        // A popup can open or the screen can change shortly after the board is reached, so the
        // state is judged 3 seconds later and the way is repeated if needed. FTUEColorLevelPopup
        // may stay open.
        do
        {
            game.GoToBoard();
            game.Wait(3);
        } while (
            ScreenTransitionManager.CurrentScreen != TransitionScreenType.Gameplay
            || (PopUpsManager.PopUpOpen && !PopUpsManager.IsOpen<FTUEColorLevelPopup>())
        );
        game.WaitFor(() => SimulatedPlayer.IsBoardConsistent, "a consistent board");
    }

    private void Kill()
    {
        AddToHistory("kill the game");
        // The order matters: the old game ends first, then the settings change, then the new game
        // starts with them, and the clock and the coin count need that new game. The initializer
        // still reads IsNewPlayer from the old game, because the field is assigned last.
        files.Kill(game);
        ChangeServices();
        game = new(BootScene.Build()) { IsNewPlayer = game.IsNewPlayer };
        SetClockAndCountCoins();
    }

    private void AddToHistory(string action)
    {
        // Gives entries such as "12.50 level 3 FTUEColorLevelPopup: press Escape". Callers add
        // them before they act, so the action that fails is in the list.
        history.Enqueue(
            $"{game.Screen.Time.Seconds:0.00} level {TestGame.Level} {string.Join('+', Stage.FindAll<PopUp>().Select(static popUp => popUp.GetType().Name))}: {action}"
        );
        if (history.Count > MaxHistory)
        {
            history.Dequeue();
        }
    }
}
