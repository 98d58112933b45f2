/*
 * Keeps one game open through a simulated year and counts the season events and holiday offers
 * that appear in it. The test moves the calendar in steps, closes the popups that come up, and
 * lets PlayLevel win one level of each new event. Sets collect the ids and the boards, so that
 * repeated visits count once.
 */
namespace Lexora.Game.Tests.Season;

/// <summary>A game that is open for a whole year.</summary>
public sealed class YearTests : IDisposable
{
    /// <summary>From this level on the boards of events have planks and glue too.</summary>
    private const int KnowsAll = 21;

    private readonly OwnFiles files = new();

    private static SeasonEventManager Event => SeasonEventManager.Instance;

    private static HolidayOfferService Offer => HolidayOfferService.Instance;

    [Fact]
    public void Every_event_and_every_offer_of_a_year_come_into_the_open_game()
    {
        PlayedGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.LayOver(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "bonusLevel": 0 }"""
        );
        // Created after the backend and the settings, which it reads while starting.
        using var game = new PlayedGame();
        SaveManager.CurrentLevel = KnowsAll;
        SaveManager.IsColorLevelSplashShown =
            SaveManager.IsScrewdriverFTUECompleted =
            DailyChallengeManager.Instance.IsSplashShown =
            DailyChallengeManager.Instance.IsFtueCompleted =
                true;
        game.GoTo(ScreenType.MainMenu);

        var (events, offers, boards) = (new HashSet<string>(), new HashSet<string>(), new HashSet<string>());
        // Visits days 0 to 364 every four days, 92 visits in all. An event or offer shorter than
        // that could be missed.
        for (var day = 0; day < 365; day += 4)
        {
            // Reached only because 180 is a multiple of the step. Another step needs another day
            // here.
            if (day == 180)
            {
                Locally.ChangeSelectedLanguageId("ar");
            }

            CalendarOffset.Days = day;
            // Losing and regaining focus stands for a player who comes back to a game that was
            // never closed.
            game.Screen.Stage.NotifyFocus(false);
            game.Screen.Stage.NotifyFocus(true);
            CloseAll(game);
            if (Offer.IsActive)
            {
                offers.Add(Offer.EventID);
                Assert.True(PlayerSave.Instance.HolidayOfferData.GetOrCreateState(Offer.EventID).firstImpressionShown);
            }

            // Add returns false for a known id, so a level is played only at the first visit to
            // each event.
            if (Event.ShouldShowLobbyWidget && events.Add(Event.EventId!))
            {
                boards.Add(PlayLevel(game));
            }
        }

        // As many boards as events means that no two events gave the same words.
        Assert.Equal((13, 6, 13), (events.Count, offers.Count, boards.Count));
        Assert.Empty(game.Errors);
    }

    public void Dispose()
    {
        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        files.Dispose();
    }

    /// <summary>Wins the next level of the event, and tells of its words.</summary>
    private static string PlayLevel(PlayedGame game)
    {
        Event.OpenEventWindow();
        game.Wait(1);
        // Other popups, such as the instructions, may lie above the event's window and would take
        // the tap.
        while (Top(game) is not SeasonEventScreen)
        {
            Top(game)!.Close();
            game.Wait(1);
        }

        game.Screen.Tap(
            PlayedGame.PlaceOf(
                Top(game)!.Object.FindAll<Button>().First(static button => button.Style == SurfaceStyle.Sun)
            )
        );
        game.GoToBoard();
        Assert.IsType<SeasonEventMode>(GameMode.Current);
        // Read while the level is still loaded, before it is solved and left.
        var words = LevelManager.Instance.CurrentLoadedLevel!.wordsRaw!;
        game.Solve();
        game.GoToLobby();
        CloseAll(game);
        return words;
    }

    private static void CloseAll(PlayedGame game)
    {
        for (var quiet = 0; quiet < 3; quiet++)
        {
            game.Wait(0.7);
            if (PopUpsManager.PopUpOpen)
            {
                // The loop's increment turns this into 0, so closing ends only after three checks
                // in a row, about two seconds, without a popup.
                quiet = -1;
                Top(game)?.Close();
            }
        }
    }

    /// <summary>
    /// Popups that are still opening or already closing take no input and are passed over, so the
    /// result can be null while one is visible.
    /// </summary>
    private static PopUp? Top(PlayedGame game) =>
        game.Screen.Stage.FindAll<PopUp>().LastOrDefault(static popUp => popUp.InputEnabled);
}
