/*
 * Runs the test method in two roles: the parent process starts child games and kills them after a
 * random delay, while each child plays in PlayUntilKilled. A child opens the event first, so that
 * outstanding gifts are collected, then reports the result of Fault and goes on with Act, which
 * wins a level that earns a reward. The parent checks that report before it kills the child, so
 * each child judges what the kills before it left behind. The save and FirstHints carry the state
 * from one child to the next.
 */
using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Season;

/// <summary>
/// Kills the process at random times around event rewards and monthly prizes. The number of hints afterwards shows
/// whether each of them was granted exactly once.
/// </summary>
public sealed class SeasonCrashTests : IDisposable
{
    private const int Unlocked = 20;
    /// <summary>
    /// Hints paid per completed month. All gifts of five events add up to 5 * 13 = 65, so they
    /// can't be mistaken for a monthly prize.
    /// </summary>
    private const int Prize = 1000;
    /// <summary>
    /// Days by which the date moves to reach the next event.
    /// </summary>
    private const int Turn = 31;

    private readonly TestFiles files = new();
    private readonly Random random = TestRandom.Create();

    /// <summary>
    /// The number of hints before any reward, kept in storage because later child processes need it
    /// as the baseline for Fault.
    /// </summary>
    private static int FirstHints
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }

    private static SeasonEventSaveData Saved => SaveManager.SeasonEvent!;

    private static DailyChallengeSaveData Days => SaveManager.DailyChallenges!;

    [Fact]
    public void Season_event_and_monthly_rewards_are_paid_exactly_once_even_if_the_game_is_killed()
    {
        // The child runs this same method, so this check has to come before the code that starts
        // children.
        if (ChildGame.IsChildProcess())
        {
            PlayUntilKilled();
        }

        Directory.CreateDirectory(Files.DataFolder);
        for (var kills = ChildGame.GetKillCount(2); kills > 0; kills--)
        {
            using var childGame = new ChildGame(
                GetType(),
                nameof(Season_event_and_monthly_rewards_are_paid_exactly_once_even_if_the_game_is_killed),
                random.Next()
            );
            // Comes before the delay, so the child is killed while it plays and not while it
            // starts or reports.
            childGame.AssertStateIsValid();
            Thread.Sleep(random.Next(2000));
            childGame.Kill();
        }
    }

    public void Dispose() => files.Dispose();

    private void PlayUntilKilled()
    {
        files.ReloadValues();
        files.OverrideSettings(
            typeof(LocalBackendSettings),
            """{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }"""
        );
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "giftLevelMilestone": 0, "welcomeBackOffer": 0, "colorLevels": 0, "bonusLevel": 0, "holidayOffer": 0, "tutorialCompleteHintsReward": 0 }"""
        );
        files.OverrideSettings(typeof(DailyChallengeSettings), $$"""{ "hintsPrize": {{Prize}} }""");
        var game = new TestGame(BootScene.Build());
        game.GoToBoard();
        // Holds only until the level is unlocked, so the setup runs once and later children keep
        // the baseline and the progress.
        if (TestGame.Level < Unlocked)
        {
            game.Open(Unlocked);
            DailyChallengeManager.Instance.IsSplashShown = DailyChallengeManager.Instance.IsFtueCompleted = true;
            Saved.unlockShown = true;
            Saved.tutorialDone = true;
            FirstHints = SaveManager.Hints;
        }

        // An event whose final reward is claimed doesn't need its art, so the wait ends at once in
        // that case.
        game.WaitFor(
            static () => SeasonEventManager.Instance.IsThemeArtReady || Saved.finalClaimed,
            "the art of the event"
        );
        OpenEvent(game);
        ChildGame.ReportAndPlay(
            Fault(),
            $"{Saved.completedLevels} levels of event {Saved.boundEventId} and {Days.collectedTrophies.Count} months",
            () => Act(game)
        );
    }

    /// <summary>
    /// Returns a description of the first problem found, or null if the rewards are consistent.
    /// </summary>
    private static string? Fault()
    {
        // Gifts from earlier events are still part of the hints, so those events are counted
        // together with the current one.
        var events = Saved.others.Append(Saved).ToList();
        var gifts =
            3 * events.Count(static launch => launch.claimedMilestoneLevels.Contains(10))
            + 10 * events.Count(static launch => launch.finalClaimed);
        // For example, with 5 hints at first, one event with both gifts claimed and one trophy, 5
        // + 3 + 10 + 1000 = 1018 hints are expected.
        var expected = FirstHints + gifts + Prize * Days.collectedTrophies.Count;
        // The sum reveals a reward that was marked as claimed but not paid, or paid twice. A
        // reward that was neither marked nor paid leaves the sum correct, so the other checks
        // compare the completed levels and days with the claims.
        return SaveManager.Hints != expected ? $"{SaveManager.Hints} hints instead of {expected}"
            : events.Exists(static launch =>
                launch.completedLevels >= 10 && !launch.claimedMilestoneLevels.Contains(10)
            )
                ? "a gift that was never paid"
            : events.Exists(static launch => launch.completedLevels >= 25 && !launch.finalClaimed)
                ? "a large gift that was never paid"
            : Days
                .completedChallenges.GroupBy(static day => (day.year, day.month))
                .Any(static month => month.Count() == 31 && !Days.IsTrophyCollected(month.Key.year, month.Key.month))
                ? "a month that was never paid"
            : null;
    }

    /// <summary>
    /// Answers the pop-ups of the lobby first, because they would otherwise lie in the way of the
    /// event's window.
    /// </summary>
    private static void OpenEvent(TestGame game)
    {
        game.GoTo(ScreenType.MainMenu);
        Answer(game);
        SeasonEventManager.Instance.OpenEventWindow();
        Answer(game);
    }

    /// <summary>
    /// Collects all gifts. Closes the event's window and the calendar after their animations, because their main button
    /// would start a level.
    /// </summary>
    private static void Answer(TestGame game)
    {
        const double Reveal = 5;
        // Needs three waits in a row without a pop-up, since one that is handled sets the counter
        // back and may be followed by another.
        for (var quiet = 0; quiet < 3; quiet++)
        {
            game.Wait(1);
            if (Top() is not { } popUp)
            {
                continue;
            }

            quiet = -1;
            if (popUp is SeasonEventScreen or DailyChallengePopUpView)
            {
                game.Wait(Reveal);
                // During the long wait another pop-up may have opened on top or this one may have
                // gone, and then the loop looks again.
                if (Top() == popUp)
                {
                    popUp.Close();
                }
            }
            else
            {
                // A pop-up without a button is tapped itself.
                game.Screen.Tap(TestGame.PositionOf(popUp.Object.Find<Button>() ?? (Component)popUp));
            }
        }

        PopUp? Top() => game.Screen.Stage.FindAll<PopUp>().LastOrDefault(static popUp => popUp.InputEnabled);
    }

    /// <summary>
    /// Earns one reward: a monthly prize in about one of three calls, otherwise the next gift of
    /// the event. If the event has none left, it only moves the date.
    /// </summary>
    private void Act(TestGame game)
    {
        if (random.Next(3) == 0)
        {
            // Each trophy moves the month back by a year, so two trophies lead to December 2023.
            // The month is thus always a new one with 31 days.
            var month = new DateTime(2025, 12, 1).AddYears(-Days.collectedTrophies.Count);
            // Marks days 1 to 30, so that winning day 31 below completes the month.
            for (var day = 1; day < 31; day++)
            {
                Days.MarkCompleted(month.Year, month.Month, day);
            }

            DailyChallengeManager.Instance.TestPlayLevel(1, 31, month.Month, month.Year);
        }
        else if (Saved.finalClaimed)
        {
            // Move the date to the next event, which starts after a restart. Use at most five events, because the save
            // keeps only the current one and four others.
            CalendarOffset.Days = Turn * Math.Min(4, Saved.others.Count + 1);
            game.Wait(0.5);
            return;
        }
        else
        {
            // Skip levels without a reward.
            (Saved.completedLevels, Saved.currentLevelIndex) =
                Saved.completedLevels < 9 ? (9, 10) : (Math.Max(24, Saved.completedLevels), 25);
            // Winning the level raises the completed levels from 9 to 10 or from 24 to 25, the
            // counts at which Fault expects a gift.
            GameManager.Instance.GameTypeSelected(GameType.SeasonEvent);
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
        }

        game.WaitFor(
            static () =>
                ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay
                && GameManager.Instance.IsGameActive,
            "the level"
        );
        game.Wait(1);
        // Completes the level directly, because the reward matters here and not the solution.
        GameManager.Instance.LevelCompleted();
        game.GoToLobby();
        // Varies the time between the win and the taps that collect the reward, so that kills can
        // hit different moments.
        game.Wait(random.NextDouble() * 4);
        Answer(game);
    }
}
