/*
 * Moves the date forward in steps within one running game and collects the events, holiday offers
 * and event levels that appear. For each step the loop sets CalendarOffset.Days, toggles the
 * focus, closes the pop-ups and then records the active offer and event. PlayLevel wins one level
 * for each new event, and CloseAll and Top deal with the pop-ups in between. The backend settings
 * are static, so Dispose has to reset them for other tests.
 */
namespace Lexora.Game.Tests.Season;

/// <summary>Simulates a game that runs for a whole year.</summary>
public sealed class FullYearTests : IDisposable
{
    /// <summary>A level at which all game mechanics are unlocked.</summary>
    private const int AllUnlocked = 34;

    private readonly TestFiles files = new();

    private static SeasonEventManager Event => SeasonEventManager.Instance;

    private static HolidayOfferService Offer => HolidayOfferService.Instance;

    [Fact]
    public void Game_that_runs_all_year_shows_every_event_and_offer_without_a_restart()
    {
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "bonusLevel": 0 }"""
        );
        files.OverrideSettings(typeof(PopUpPriorityCollection), """{ "_orderedPopUps": ["HolidayOfferPopup"] }""");
        using var game = new TestGame();
        SaveManager.CurrentLevel = AllUnlocked;
        // Marks introductions as already seen, so that they don't get in the way of the lobby and
        // the levels.
        SaveManager.IsColorLevelSplashShown =
            SaveManager.IsScrewdriverFTUECompleted =
            DailyChallengeManager.Instance.IsSplashShown =
            DailyChallengeManager.Instance.IsFtueCompleted =
                true;
        game.GoTo(ScreenType.MainMenu);

        var events = new HashSet<string>();
        var offers = new HashSet<string>();
        var boards = new HashSet<string>();
        // Visits days 0, 4, 8 and so on up to 364. The step has to divide 180, or the language
        // change below would never happen.
        for (var day = 0; day < 365; day += 4)
        {
            if (day == 180)
            {
                Locally.ChangeSelectedLanguageId("ar");
            }

            CalendarOffset.Days = day;
            // Losing and regaining the focus stands for a player who returns to the app, which
            // lets the running game notice the new date.
            game.Screen.Stage.NotifyFocus(false);
            game.Screen.Stage.NotifyFocus(true);
            CloseAll(game);
            if (Offer.IsActive)
            {
                offers.Add(Offer.EventID);
                Assert.True(PlayerSave.Instance.HolidayOfferData.GetOrCreateState(Offer.EventID).firstImpressionShown);
            }

            // Add returns true only for an id that isn't in the set yet, so one level is played
            // per event even if it spans several steps.
            if (Event.ShouldShowLobbyWidget && events.Add(Event.EventId!))
            {
                boards.Add(PlayLevel(game));
            }
        }

        // The boards are a set of word lists, so 13 of them for 13 events means that no two events
        // started with the same level.
        Assert.Equal((13, 6, 13), (events.Count, offers.Count, boards.Count));
        Assert.Empty(game.Errors);
    }

    public void Dispose()
    {
        TestGame.SetBackend(TestGame.FastBackend);
        files.Dispose();
    }

    /// <summary>Wins the next level of the event and returns its words.</summary>
    private static string PlayLevel(TestGame game)
    {
        Event.OpenEventWindow();
        game.Wait(1);
        // Other pop-ups may lie above the event's window, so they are closed one by one until it
        // is on top.
        while (Top(game) is not SeasonEventScreen)
        {
            Top(game)!.Close();
            game.Wait(1);
        }

        game.Screen.Tap(
            TestGame.PositionOf(
                Top(game)!.Object.FindAll<Button>().First(static button => button.Style == SurfaceStyle.Sun)
            )
        );
        game.GoToBoard();
        Assert.IsType<SeasonEventMode>(GameMode.Current);
        var words = LevelManager.Instance.CurrentLoadedLevel!.wordsRaw!;
        game.Solve();
        game.GoToLobby();
        CloseAll(game);
        return words;
    }

    private static void CloseAll(TestGame game)
    {
        // Ends after three waits in a row without a pop-up. An open one sets the counter to -1,
        // which the loop raises to 0, so counting starts again.
        for (var quiet = 0; quiet < 3; quiet++)
        {
            game.Wait(0.7);
            if (PopUpsManager.PopUpOpen)
            {
                quiet = -1;
                Top(game)?.Close();
            }
        }
    }

    /// <summary>
    /// Takes the last pop-up that accepts input. The result is null if none does, even while
    /// PopUpOpen is true.
    /// </summary>
    private static PopUp? Top(TestGame game) =>
        game.Screen.Stage.FindAll<PopUp>().LastOrDefault(static popUp => popUp.InputEnabled);
}
