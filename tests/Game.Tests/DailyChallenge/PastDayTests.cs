/*
 * Drives the calendar popup in a running game with taps, simulated ads and a movable date. A
 * typical test creates TestFiles and then TestGame, raises the player to the unlock level, marks
 * the tutorial as completed unless it is the subject, and opens the calendar from the main menu or
 * directly. Results are read from the visible texts, the play button and
 * DailyChallengeManager.ActiveLevel. Because using declarations are disposed in reverse order, the
 * game ends before its files are released.
 */
namespace Lexora.Game.Tests.DailyChallenge;

/// <summary>
/// Tests the calendar popup: its tutorial, the ads that unlock past days, and the change to the next day.
/// </summary>
public sealed class PastDayTests
{
    private static DailyChallengeManager Days => DailyChallengeManager.Instance;

    /// <summary>
    /// Evaluated anew on each access, so it follows CalendarOffset. A test that needs the date from
    /// before a change has to keep it in a variable.
    /// </summary>
    private static DateTime Today => VexDateTime.LocalNow.Date;

    private static string Yesterday => DailyChallengeManager.GetDateKey(Today.AddDays(-1));

    [Fact]
    public void Daily_challenge_calendar_shows_a_tutorial_on_the_first_visit()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        game.GoTo(ScreenType.MainMenu);
        game.Open<DailyChallengePopUpView>();
        game.Wait(0.3);

        // The tutorial starts after a short delay. Until then, clicks must have no effect.
        game.Tap("Play");
        // Tries the second way to click as well: activating the selected element instead of
        // tapping a position.
        game.Screen.Stage.Pointer.ClickSelected();
        Assert.False(DailyChallengeManager.HasActiveLevel);
        Assert.DoesNotContain("Click to continue", game.Texts);
        game.Wait(1.5);
        Assert.True(IsSaid(LocallyKeys.DAILY_CHALLENGE_FTUE_1));
        Assert.Contains("Click to continue", game.Texts);
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(0.5);
        Assert.DoesNotContain("Click to continue", game.Texts);

        // When the date changes, the tutorial continues, and only its highlighted button can be clicked.
        CalendarOffset.Days++;
        game.Wait(21);
        Assert.True(IsSaid(LocallyKeys.DAILY_CHALLENGE_FTUE_2));
        // Day 1 lies outside the highlighted button. The close button must still be there
        // afterwards, and Play must start today's challenge, so the tap has neither closed the
        // calendar nor selected day 1.
        game.Screen.Tap(game.Screen.PositionOf("1"));
        Assert.NotNull(
            game.Screen.Stage.FindAll<Button>().FirstOrDefault(static button => button.Object.Name == "close")
        );
        game.Tap("Play");
        game.Wait(1);
        // Today is now 6 January, so the tutorial has started the challenge of the new date and
        // not that of the day on which it began.
        Assert.Equal(Today, DailyChallengeManager.ActiveLevel!.GetDay());

        // Searches within the texts, so a hint is also found when the label holds more than the
        // hint itself.
        bool IsSaid(string hint) =>
            game.Texts.Any(text => text.Contains(Locally.GetLocal(hint), StringComparison.Ordinal));
    }

    [Fact]
    public void Tutorial_of_the_calendar_ends_for_a_player_who_clicks_quickly_without_a_pause()
    {
        using var files = new TestFiles();
        files.OverrideSettings(typeof(DailyChallengeSettings), """{ "forceInternalTutorial": 0 }""");
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        game.GoTo(ScreenType.MainMenu);
        game.Open<DailyChallengePopUpView>();
        // Taps at half the double-click time, so that each tap falls into the double-click window
        // of the one before. The limit of 30 ends the loop if the tutorial gets stuck, and the
        // assertion below then fails.
        for (var clicks = 0; clicks < 30 && !Days.IsFtueCompleted; clicks++)
        {
            game.Screen.Tap(new Vector2(540, 1800));
            game.Wait(Pointer.DoubleClickTime / 2);
        }

        Assert.True(Days.IsFtueCompleted);
    }

    /// <summary>
    /// The cases cover a player exactly at the unlock level, with and without the forced tutorial,
    /// and one who is two levels further and has not seen the splash yet.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(1, 0, true)]
    [InlineData(1, 2, false)]
    public void Daily_challenge_lobby_button_is_highlighted_until_it_is_clicked(
        int forced,
        int laterLevels,
        bool isAnnounced
    )
    {
        using var files = new TestFiles();
        // With two dollar signs, single braces are plain JSON and double braces insert a value, so
        // forced = 1 gives { "forceFTUE": 1 }.
        files.OverrideSettings(typeof(DailyChallengeSettings), $$"""{ "forceFTUE": {{forced}} }""");
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel + laterLevels;
        Days.IsSplashShown = isAnnounced;
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        // In the case that starts with false, this proves that the splash was shown on the way
        // through the lobby.
        Assert.True(Days.IsSplashShown);
        var lobbyButton = game.Screen.Stage.FindAll<DailyChallengeLobbyView>().Single().Get<Button>()!;
        Assert.True(lobbyButton.IsHighlighted);
        game.Screen.Tap(TestGame.PositionOf(lobbyButton));
        game.WaitFor(PopUpsManager.IsOpen<DailyChallengePopUpView>, "the calendar");
        Assert.False(lobbyButton.IsHighlighted);
    }

    [Fact]
    public void Warning_about_a_started_daily_challenge_closes_when_another_day_is_selected()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        // Starts today's challenge, so that choosing another day later puts its progress at stake
        // and brings up the warning.
        Days.TestPlayLevel(1, Today.Day, Today.Month, Today.Year);
        game.GoTo(ScreenType.MainMenu);
        game.Open<DailyChallengePopUpView>();
        // Days are tapped by their number. On 5 January this is "4", and "3" further down; the
        // subtraction needs a date after the second of the month.
        game.Tap(EventParameters.ToInvariantString(Today.Day - 1));
        var play = game.Screen.Stage.FindAll<DailyChallengePlayButtonView>().Single().playButton;
        Assert.False(play.Interactable);

        // A past day can be played as soon as an ad is available.
        game.EnableAds();
        // Checked without a wait, so the button has to react to the ad becoming available and not
        // to a later refresh.
        Assert.True(play.Interactable);
        game.Tap("Play");
        game.Wait(0.5);
        var question = Locally.GetLocal(LocallyKeys.DAILY_CHALLENGE_LOSE_PROGRESS);
        Assert.Contains(question, game.Texts);

        // After closing an ad early, the player has to watch another one.
        var confirm = game.Screen.Stage.FindAll<DailyChallengePlayButtonView>().Last().playButton;
        var network = AdNetwork.Instance.Simulation;
        // With a fill rate of 0 no further ads arrive, so the loop below uses up those already
        // loaded and then ends.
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
        // Neither the aborted ads nor the selection of another day may replace the started
        // challenge.
        Assert.Equal(Today, DailyChallengeManager.ActiveLevel!.GetDay());
    }

    [Fact]
    public void Unfinished_past_daily_challenge_starts_after_an_ad()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        game.GoTo(ScreenType.MainMenu);
        game.EnableAds();
        // Completes 5, 4 and 2 January and leaves the 3rd open. The cast is needed because a
        // collection expression has no type of its own in a foreach.
        foreach (var day in (int[])[0, -1, -3])
        {
            var won = Today.AddDays(day);
            SaveManager.DailyChallenges!.MarkCompleted(won.Year, won.Month, won.Day);
        }

        game.Open<DailyChallengePopUpView>();
        // The calendar opens on a day that is already completed, so there is nothing to play until
        // the 3rd is tapped.
        Assert.DoesNotContain("Play", game.Texts);
        game.Tap(EventParameters.ToInvariantString(Today.Day - 2));
        game.Tap("Play");
        // An ad covers the scenes below it, which raises MinVisibleOrder above 0. The value
        // returns to 0 when the ad is gone.
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder > 0, "the ad");
        // Lets the ad run long enough to count as watched before the back button closes it.
        game.Wait(11);
        game.Screen.PressBack();

        // After the ad, the calendar must not reappear.
        game.WaitFor(() => game.Screen.Stage.MinVisibleOrder == 0, "the transition to the board");
        Assert.False(TransitionScreen.Up!.IsRising);
        Assert.Equal(Today.AddDays(-2), DailyChallengeManager.ActiveLevel!.GetDay());
    }

    [Fact]
    public void Past_daily_challenge_cannot_be_started_while_no_ad_is_available()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        SaveManager.DailyChallenges!.MarkCompleted(2025, 12, 31);
        // Completing a day makes the calendar open by itself in the main menu, on the month of
        // that day. EnableAds is not called in this test, so no ad is available.
        Days.EnterGameplay("2025-12-31");
        Days.CompleteLevel();
        game.GoTo(ScreenType.MainMenu);
        game.WaitFor(PopUpsManager.IsOpen<DailyChallengePopUpView>, "the calendar");

        // The calendar shows the month of the completed day and selects the first day of that month.
        var play = game.Screen.Stage.FindAll<DailyChallengePlayButtonView>().Single();
        Assert.Equal(
            (DailyChallengePlayState.New_NotToday, false),
            (play.GetCurrentState(), play.playButton.Interactable)
        );
        // Switching the object off and on runs its activation again, which must not make the
        // button clickable without an ad.
        play.Object.Active = false;
        play.Object.Active = true;
        Assert.False(play.playButton.Interactable);
    }

    /// <summary>
    /// If today (5 January) is selected, the selection moves on to the 6th. If the 3rd is selected,
    /// it stays there.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(-2, -2)]
    public void Selected_day_in_the_challenge_calendar_changes_at_midnight_only_if_it_was_today(int chosen, int stays)
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        game.EnableAds();
        var today = Today;
        game.Open<DailyChallengePopUpView>();
        game.Tap(EventParameters.ToInvariantString(today.AddDays(chosen).Day));
        CalendarOffset.Days++;
        game.Wait(21);
        game.Tap("Play");
        // A negative value means a past day, which starts only after an ad. The new today starts
        // at once.
        if (stays < 0)
        {
            game.WatchAd();
        }

        Assert.Equal(today.AddDays(stays), DailyChallengeManager.ActiveLevel!.GetDay());
    }

    [Fact]
    public void Daily_challenge_calendar_switches_to_the_new_month_at_midnight_while_it_is_open()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Days.IsFtueCompleted = true;
        // 31 - 5 = 26 days ahead is 31 January, so one more day leads into February.
        CalendarOffset.Days = 31 - Today.Day;
        game.Open<DailyChallengePopUpView>();
        Assert.Contains("January 2026", game.Texts);

        CalendarOffset.Days++;
        game.Wait(21);
        Assert.Contains("February 2026", game.Texts);
    }

    [Fact]
    public void Progress_of_a_daily_challenge_is_discarded_only_when_another_challenge_starts()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        game.EnableAds();
        Assert.True(Days.TryPlayNewChallenge(DailyChallengeManager.GetDateKey(Today), false, out _, out _));
        // A board state with a player sequence stands for progress that would be lost.
        PlayerSave.Instance.DailyChallengeBoardState = new() { level = 1, playerSequence = [0, 1, 2] };

        // Without permission to discard progress, the call returns false and asks for
        // confirmation, and no ad is started.
        Assert.False(Days.TryPlayNewChallenge(Yesterday, false, out var asks, out var waits));
        Assert.Equal((true, false), (asks, waits));

        // The first pass aborts the ad and the second watches it to the end. The checks at the
        // start of the second pass prove that the aborted ad has cost neither the challenge nor
        // its board.
        foreach (var isPatient in (bool[])[false, true])
        {
            Assert.Equal(Today, DailyChallengeManager.ActiveLevel!.GetDay());
            Assert.NotNull(PlayerSave.Instance.DailyChallengeBoardState.playerSequence);
            // Stays null until the callback runs, which tells a missing answer from the answer
            // false.
            bool? watched = null;
            Days.TryPlayNewChallenge(Yesterday, true, out _, out waits, answer => watched = answer);
            Assert.True(waits);
            game.WatchAd(isPatient);
            game.WaitFor(() => watched != null, "the ad's result");
            Assert.Equal(isPatient, watched);
        }

        Assert.Equal(Today.AddDays(-1), DailyChallengeManager.ActiveLevel!.GetDay());
    }
}
