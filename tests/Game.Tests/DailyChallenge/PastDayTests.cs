namespace Lexora.Game.Tests.DailyChallenge;

/// <summary>A day of the past is paid for with an advert.</summary>
public sealed class PastDayTests
{
    private static DailyChallengeManager Days => DailyChallengeManager.Instance;

    private static DateTime Today => VexDateTime.LocalNow.Date;

    private static string Yesterday => DailyChallengeManager.GetDateKey(Today.AddDays(-1));

    [Fact]
    public void The_hints_of_the_first_visit_follow_each_other_to_the_play_button()
    {
        using var files = new OwnFiles();
        using var game = new PlayedGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        game.GoTo(ScreenType.MainMenu);
        game.Open<DailyChallengePopUpView>();
        game.Wait(1);
        foreach (var hint in (string[])[LocallyKeys.DAILY_CHALLENGE_FTUE_1, LocallyKeys.DAILY_CHALLENGE_FTUE_4, LocallyKeys.DAILY_CHALLENGE_FTUE_3])
        {
            Assert.Contains(Locally.GetLocal(hint), game.Texts);
            game.Screen.Tap(new Vector2(540, hint == LocallyKeys.DAILY_CHALLENGE_FTUE_1 ? 1300 : 1880));
            game.Wait(0.5);
        }

        Assert.Contains(Locally.GetLocal(LocallyKeys.DAILY_CHALLENGE_FTUE_2), game.Texts);
        game.Tap("Play");
        game.Wait(1);
        Assert.Equal(Today, DailyChallengeManager.ActiveLevel!.GetDay());
    }

    [Fact]
    public void An_open_calendar_turns_to_the_new_day_and_month()
    {
        using var files = new OwnFiles();
        using var game = new PlayedGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        ShiftedCalendar.Days = 31 - Today.Day;
        game.Open<DailyChallengePopUpView>();
        Assert.Contains("January 2026", game.Texts);

        ShiftedCalendar.Days++;
        game.Wait(21);
        Assert.Contains("February 2026", game.Texts);
    }

    [Fact]
    public void Another_day_is_given_up_only_when_the_new_one_begins()
    {
        using var files = new OwnFiles();
        using var game = new PlayedGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        game.BringAdverts();
        Assert.True(Days.TryPlayNewChallenge(DailyChallengeManager.GetDateKey(Today), false, out _, out _));
        PlayerSave.Instance.DailyChallengeBoardState = new() { level = 1, playerSequence = [0, 1, 2] };

        Assert.False(Days.TryPlayNewChallenge(Yesterday, false, out var asks, out var waits));
        Assert.Equal((true, false), (asks, waits));

        foreach (var isPatient in (bool[])[false, true])
        {
            Assert.Equal(Today, DailyChallengeManager.ActiveLevel!.GetDay());
            Assert.NotNull(PlayerSave.Instance.DailyChallengeBoardState.playerSequence);
            bool? watched = null;
            Days.TryPlayNewChallenge(Yesterday, true, out _, out waits, answer => watched = answer);
            Assert.True(waits);
            game.WatchAdvert(isPatient);
            game.WaitFor(() => watched != null, "the advert's answer");
            Assert.Equal(isPatient, watched);
        }

        Assert.Equal(Today.AddDays(-1), DailyChallengeManager.ActiveLevel!.GetDay());
    }
}
