/*
 * Plays through the lobby, the offer, the daily challenge and the season event once per language,
 * and saves a screenshot at each stop. Each language takes two games in a row: the first only
 * stores the calendar offset, the second takes the pictures. Both use the same test files, which
 * is how the offset reaches the second game. The local functions share that game and change its
 * save data as they go, so their order decides what later pictures show.
 */
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Saves pictures of the season events, the daily challenge and the season's offer in several languages.
/// </summary>
internal static class EventPictures
{
    /// <summary>
    /// Multiplied by the language's index, this gives offsets of 0, 91, 182 and 273 days.
    /// </summary>
    private const int DaysPerSeason = 91;

    public static void Save(string folder)
    {
        using var files = new TestFiles();
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "dailyChallenges": 12 }"""
        );
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        foreach (var (index, language) in ((string[])["en", "de", "ar", "hi"]).Index())
        {
            // Stored before either game is created, so that both start in this language.
            Locally.SaveDeviceLanguageCode(language);
            using (new TestGame())
            {
                // Show a different season in each language. Change the date in a separate run of the game, because the
                // change only takes effect after a restart.
                CalendarOffset.Days = index * DaysPerSeason;
            }

            using var game = new TestGame(540, 960);
            game.Open(20);
            game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
            DailyChallengeManager.Instance.IsSplashShown = true;
            PlayerSave
                .Instance.HolidayOfferData.GetOrCreateState(HolidayOfferService.Instance.EventID)
                .firstImpressionShown = true;
            game.GoTo(ScreenType.MainMenu);
            game.Wait(1);
            // The overlay may open by itself on entering the lobby, and would then cover the first
            // picture.
            if (PopUpsManager.CurrentPopUp is SeasonUnlockOverlay overlay)
            {
                overlay.Close();
                game.Wait(1.5);
            }

            SavePicture("lobby");
            Show<HolidayOfferPopup>("offer");
            SaveCalendar();
            SaveEvent();

            void SaveCalendar()
            {
                var today = VexDateTime.LocalNow;
                // Completes days before today but leaves gaps: 1, 2, 3, 5, 6, 8, 9, 11 and so on,
                // skipping every third day from 4. On the first of a month nothing is marked.
                for (var day = 1; day < today.Day; day += day % 3 == 0 ? 2 : 1)
                {
                    SaveManager.DailyChallenges!.MarkCompleted(today.Year, today.Month, day);
                }

                Show<DailyChallengeSplashView>("daily-splash");
                // The tutorial picture needs an unfinished introduction. The flag is set again
                // right after it, so that the next opening shows the plain calendar.
                DailyChallengeManager.Instance.IsFtueCompleted = false;
                Show<DailyChallengePopUpView>("daily-tutorial");
                DailyChallengeManager.Instance.IsFtueCompleted = true;
                Show<DailyChallengePopUpView>("daily", popUp =>
                {
                    // Taps the second to last day that can be chosen, so that the picture shows a
                    // day other than the last one. Last throws if fewer than two days can be
                    // chosen.
                    game.Screen.Tap(
                        TestGame.PositionOf(
                            popUp
                                .Object.FindAll<DailyChallengeDayView>()
                                .Where(static day => day.Interactable)
                                .SkipLast(1)
                                .Last()
                        )
                    );
                    game.Wait(0.5);
                    SavePicture("daily-past");
                });
                Show<DailyChallengeRewardPopUp>("daily-month");
            }

            void SaveEvent()
            {
                var save = SaveManager.SeasonEvent!;
                save.completedLevels = 3;
                save.currentLevelIndex = 3;
                save.tutorialDone = true;
                save.unlockShown = true;
                SeasonEventManager.Instance.OpenEventWindow();
                game.Wait(1);
                SavePicture("event");
                // The event window stays open while the size changes, so this picture shows how it
                // adapts. The portrait size returns before the tap below and the remaining
                // pictures.
                game.Screen.Resize(1280, 720);
                game.Wait(0.5);
                SavePicture("event-wide");
                game.Screen.Resize(540, 960);
                game.Wait(0.5);
                if (PopUpsManager.CurrentPopUp is SeasonEventScreen screen)
                {
                    game.Screen.Tap(TestGame.PositionOf(screen.Object.Find<SeasonGiftboxView>()!));
                    game.Wait(0.5);
                    SavePicture("event-tooltip");
                    screen.Close();
                    game.Wait(0.5);
                }

                // Moves the save from 3 to 25 completed levels, for the last pictures. It comes
                // after the first event pictures, because those need the event in progress.
                save.completedLevels = 25;
                save.currentLevelIndex = 25;
                save.claimedMilestoneLevels.Add(10);
                Show<SeasonUnlockOverlay>("event-unlocked");
                Show<SeasonHowToPlayPopUp>("event-how-to-play");
                Show<SeasonFailedPopUp>("event-failed");
                SeasonEventManager.Instance.OpenEventWindow();
                game.Wait(1.5);
                SavePicture("event-complete");
            }

            void Show<T>(string name, Action<T>? whileOpen = null)
                where T : PopUp
            {
                // Opens the pop-up, gives it a second to settle and takes its picture. Only then
                // does whileOpen run, so its taps can't alter that picture, and the pop-up is
                // closed afterwards.
                var popUp = game.Open<T>();
                game.Wait(1);
                SavePicture(name);
                whileOpen?.Invoke(popUp);
                popUp.Closed();
                game.Wait(0.3);
            }

            // The language ends the name, so pictures of the same stop don't overwrite each other,
            // as in "lobby-de.png".
            void SavePicture(string name) => game.Screen.SaveScreenshot(Path.Combine(folder, $"{name}-{language}.png"));
        }
    }
}
