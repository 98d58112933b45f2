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
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        game.GoTo(ScreenType.MainMenu);
        game.Open<DailyChallengePopUpView>();
        game.Wait(0.3);

        // The calendar itself is seen first, and whoever presses too soon skips nothing.
        game.Tap("Play");
        game.Screen.Stage.Pointer.ClickSelected();
        Assert.False(DailyChallengeManager.HasActiveLevel);
        Assert.DoesNotContain("Click to continue", game.Texts);
        game.Wait(1.5);
        Assert.True(IsSaid(LocallyKeys.DAILY_CHALLENGE_FTUE_1));
        Assert.Contains("Click to continue", game.Texts);
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(0.5);
        Assert.DoesNotContain("Click to continue", game.Texts);

        // Midnight neither begins them anew nor locks the card, and only the button that is meant can be pressed.
        CalendarOffset.Days++;
        game.Wait(21);
        Assert.True(IsSaid(LocallyKeys.DAILY_CHALLENGE_FTUE_2));
        game.Screen.Tap(game.Screen.PositionOf("1"));
        Assert.NotNull(
            game.Screen.Stage.FindAll<Button>().FirstOrDefault(static button => button.Object.Name == "close")
        );
        game.Tap("Play");
        game.Wait(1);
        Assert.Equal(Today, DailyChallengeManager.ActiveLevel!.GetDay());

        bool IsSaid(string hint) =>
            game.Texts.Any(text => text.Contains(Locally.GetLocal(hint), StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_new_door_is_ringed_until_it_is_opened(int forced)
    {
        using var files = new TestFiles();
        files.OverrideSettings(typeof(DailyChallengeSettings), $$"""{ "forceFTUE": {{forced}} }""");
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsSplashShown = true;
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        var lobbyButton = game.Screen.Stage.FindAll<DailyChallengeLobbyView>().Single().Get<Button>()!;
        Assert.True(lobbyButton.IsHighlighted);
        game.Screen.Tap(TestGame.PositionOf(lobbyButton));
        game.WaitFor(PopUpsManager.IsOpen<DailyChallengePopUpView>, "the calendar");
        Assert.False(lobbyButton.IsHighlighted);
    }

    [Fact]
    public void The_question_about_a_begun_day_goes_when_another_day_is_chosen()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        Days.TestPlayLevel(1, Today.Day, Today.Month, Today.Year);
        game.GoTo(ScreenType.MainMenu);
        game.Open<DailyChallengePopUpView>();
        game.Tap(EventParameters.ToInvariantString(Today.Day - 1));
        var play = game.Screen.Stage.FindAll<DailyChallengePlayButtonView>().Single().playButton;
        Assert.False(play.Interactable);

        // A past day can be played as soon as there is an advert.
        game.EnableAds();
        Assert.True(play.Interactable);
        game.Tap("Play");
        game.Wait(0.5);
        var question = Locally.GetLocal(LocallyKeys.DAILY_CHALLENGE_LOSE_PROGRESS);
        Assert.Contains(question, game.Texts);

        // Whoever leaves an advert needs another one, as long as there are some.
        var confirm = game.Screen.Stage.FindAll<DailyChallengePlayButtonView>().Last().playButton;
        var network = AdNetwork.Instance.Simulation;
        network.Scenario = network.Scenario with { FillRate = 0 };
        while (AdsManager.Instance.IsDailyChallengeRewardedAdAvailable)
        {
            game.Screen.Tap(TestGame.PositionOf(confirm));
            game.WatchAd(isPatient: false);
        }

        Assert.False(confirm.Interactable);
        game.Tap(EventParameters.ToInvariantString(Today.Day - 2));
        game.Wait(0.5);
        Assert.DoesNotContain(question, game.Texts);
        Assert.Equal(Today, DailyChallengeManager.ActiveLevel!.GetDay());
    }

    [Fact]
    public void A_won_day_stays_in_sight_and_another_costs_its_advert()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        game.GoTo(ScreenType.MainMenu);
        game.EnableAds();
        foreach (var day in (int[])[0, -1, -3])
        {
            var won = Today.AddDays(day);
            SaveManager.DailyChallenges!.MarkCompleted(won.Year, won.Month, won.Day);
        }

        game.Open<DailyChallengePopUpView>();
        Assert.DoesNotContain("Play", game.Texts);
        game.Tap(EventParameters.ToInvariantString(Today.Day - 2));
        game.Tap("Play");
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder > 0, "the advert");
        game.Wait(11);
        game.Screen.PressBack();

        // Nothing is seen of the calendar after the advert.
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder == 0, "the way to the board");
        Assert.False(TransitionScreen.Up!.IsRising);
        Assert.Equal(Today.AddDays(-2), DailyChallengeManager.ActiveLevel!.GetDay());
    }

    [Fact]
    public void Play_waits_for_an_advert_from_the_first_look_on()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        SaveManager.DailyChallenges!.MarkCompleted(2025, 12, 31);
        Days.EnterGameplay("2025-12-31");
        Days.CompleteLevel();
        game.GoTo(ScreenType.MainMenu);
        game.WaitFor(PopUpsManager.IsOpen<DailyChallengePopUpView>, "the calendar");

        // The first day of the month that was played.
        var play = game.Screen.Stage.FindAll<DailyChallengePlayButtonView>().Single();
        Assert.Equal(
            (DailyChallengePlayState.New_NotToday, false),
            (play.GetCurrentState(), play.playButton.Interactable)
        );
        play.Object.Active = false;
        play.Object.Active = true;
        Assert.False(play.playButton.Interactable);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(-2, -2)]
    public void Midnight_takes_today_along_and_leaves_the_day_that_was_chosen(int chosen, int stays)
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        game.EnableAds();
        var evening = Today;
        game.Open<DailyChallengePopUpView>();
        game.Tap(EventParameters.ToInvariantString(evening.AddDays(chosen).Day));
        CalendarOffset.Days++;
        game.Wait(21);
        game.Tap("Play");
        if (stays < 0)
        {
            game.WatchAd();
        }

        Assert.Equal(evening.AddDays(stays), DailyChallengeManager.ActiveLevel!.GetDay());
    }

    [Fact]
    public void An_open_calendar_turns_to_the_new_day_and_month()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        CalendarOffset.Days = 31 - Today.Day;
        game.Open<DailyChallengePopUpView>();
        Assert.Contains("January 2026", game.Texts);

        CalendarOffset.Days++;
        game.Wait(21);
        Assert.Contains("February 2026", game.Texts);
    }

    [Fact]
    public void Another_day_is_given_up_only_when_the_new_one_begins()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        game.EnableAds();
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
            game.WatchAd(isPatient);
            game.WaitFor(() => watched != null, "the advert's answer");
            Assert.Equal(isPatient, watched);
        }

        Assert.Equal(Today.AddDays(-1), DailyChallengeManager.ActiveLevel!.GetDay());
    }
}
