/*
 * Plays 31 December 2025 from the board to the reward popup and checks what the calendar behind it
 * shows, once with the date unchanged and once with the date changing in between. Settings have to
 * be overridden before TestGame is created, and the game is disposed at the end of the test
 * method, before Dispose releases the files.
 */
namespace Lexora.Game.Tests.DailyChallenge;

/// <summary>Tests the completion of a month's last day in the complete game.</summary>
public sealed class MonthEndTests : IDisposable
{
    private readonly TestFiles files = new();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Monthly_reward_opens_while_the_calendar_still_shows_the_completed_month(bool atMidnight)
    {
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "holidayOffer": 0, "thematicEvent": 0 }"""
        );
        using var game = new TestGame();
        game.Open(DailyChallengeManager.Instance.UnlockLevel);
        DailyChallengeManager.Instance.IsSplashShown = DailyChallengeManager.Instance.IsFtueCompleted = true;
        DailyChallengeManager.Instance.TestCompleteAllMonthChallenges(12, 2025);
        SaveManager.DailyChallenges!.MarkCompleted(2025, 12, 1);
        // The clock starts on 5 January, so -5 gives 31 December, and the +1 further down gives 1
        // January. With 0, the 31st is completed as a past day.
        CalendarOffset.Days = atMidnight ? -5 : 0;
        DailyChallengeManager.Instance.TestPlayLevel(1, 31, 12, 2025);
        game.WaitFor(
            static () =>
                GameMode.Current is DailyChallengeMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the day's level"
        );
        game.Wait(2);
        game.Solve();
        game.GoToLobby();

        game.WaitFor(PopUpsManager.IsOpen<DailyChallengePopUpView>, "the calendar");
        Assert.Equal("vase", Vase());
        CalendarOffset.Days += atMidnight ? 1 : 0;
        game.WaitFor(PopUpsManager.IsOpen<DailyChallengeRewardPopUp>, "the reward");
        Assert.Equal("vase honey", Vase());
        // Gives the open calendar time to react to the new date. It must stay on December until
        // the reward is closed, and may move to January only then.
        game.Wait(21);
        Assert.Contains("December 2025", game.Texts);
        PopUpsManager.CurrentPopUp!.Close();
        game.Wait(2);
        Assert.Contains(atMidnight ? "January 2026" : "December 2025", game.Texts);

        // Reads the trophy's picture name, which changes from "vase" to "vase honey" with the
        // reward. Single also fails if two trophies are on the screen.
        string Vase() => game.Screen.Stage.FindAll<DailyChallengeTrophyView>().Single().Object.Find<Picture>()!.Name;
    }

    public void Dispose() => files.Dispose();
}
