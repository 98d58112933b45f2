using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Saves the screens of the season events, of the daily challenge and of the offer, in several languages.
/// </summary>
internal static class EventPictures
{
    private const int Turn = 14;

    public static void Save(string folder)
    {
        using var files = new TestFiles();
        files.OverrideSettings(typeof(GameplaySettings), """{ "dailyGoals": 0, "progressBarGift": 0 }""");
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        foreach (var (place, language) in ((string[])["en", "de", "ar", "hi"]).Index())
        {
            Locally.SaveDeviceLanguageCode(language);
            using (new TestGame())
            {
                // Another event is on by the next start.
                CalendarOffset.Days = place * Turn;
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
            if (PopUpsManager.CurrentPopUp is SeasonUnlockOverlay ceremony)
            {
                ceremony.Close();
                game.Wait(1.5);
            }

            Take("lobby");
            Show<HolidayOfferPopup>("offer");
            SaveCalendar();
            SaveEvent();

            void SaveCalendar()
            {
                var today = VexDateTime.LocalNow;
                for (var day = 1; day < today.Day; day += day % 3 == 0 ? 2 : 1)
                {
                    SaveManager.DailyChallenges!.MarkCompleted(today.Year, today.Month, day);
                }

                Show<DailyChallengeSplashView>("daily-splash");
                DailyChallengeManager.Instance.IsFtueCompleted = false;
                Show<DailyChallengePopUpView>("daily-hints");
                DailyChallengeManager.Instance.IsFtueCompleted = true;
                Show<DailyChallengePopUpView>("daily", popUp =>
                {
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
                    Take("daily-past");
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
                Take("event");
                game.Screen.Resize(1280, 720);
                game.Wait(0.5);
                Take("event-wide");
                game.Screen.Resize(540, 960);
                game.Wait(0.5);
                if (PopUpsManager.CurrentPopUp is SeasonEventScreen screen)
                {
                    game.Screen.Tap(TestGame.PositionOf(screen.Object.Find<SeasonGiftboxView>()!));
                    game.Wait(0.5);
                    Take("event-tip");
                    screen.Close();
                    game.Wait(0.5);
                }

                save.completedLevels = 25;
                save.currentLevelIndex = 25;
                save.claimedMilestoneLevels.Add(10);
                Show<SeasonUnlockOverlay>("event-opened");
                Show<SeasonHowToPlayPopUp>("event-explained");
                Show<SeasonFailedPopUp>("event-over");
                SeasonEventManager.Instance.OpenEventWindow();
                game.Wait(1.5);
                Take("event-complete");
            }

            void Show<T>(string name, Action<T>? then = null)
                where T : PopUp
            {
                var popUp = game.Open<T>();
                game.Wait(1);
                Take(name);
                then?.Invoke(popUp);
                popUp.Closed();
                game.Wait(0.3);
            }

            void Take(string name) => game.Screen.SaveScreenshot(Path.Combine(folder, $"{name}-{language}.png"));
        }
    }
}
