/*
 * Plays the season event through a whole simulated game: lobby button, event window, popups,
 * levels, gifts, the end of an event and the start of the next. A test first calls StartGame,
 * which leaves the player in the lobby with the event's intro answered, and then writes progress
 * straight into Saved and moves the clock with CalendarOffset.Days. Win, WaitFor and Answer act as
 * the player, while Restart replaces the running game but keeps what was saved. Save, calendar and
 * managers are static, so the steps of a test depend on their order.
 */
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Season;

/// <summary>Tests season events in the whole game.</summary>
public sealed class SeasonEventTests : IDisposable
{
    /// <summary>
    /// The main game level at which the event opens. StartGame puts the player exactly here. One
    /// level below, the lobby button is locked and reads "Level 18".
    /// </summary>
    private const int Unlocked = 18;

    private readonly TestFiles files = new();
    /// <summary>
    /// Null until StartGame has run, and replaced by Restart. Dispose uses it too, so a test must
    /// start a game before anything in it can fail.
    /// </summary>
    private TestGame game = null!;

    /// <summary>
    /// Looked up again on each use, so that lines after Restart or after a change of event read the
    /// present save and not an object from before.
    /// </summary>
    private static SeasonEventSaveData Saved => SaveManager.SeasonEvent!;

    private static SeasonEventManager Event => SeasonEventManager.Instance;

    [Fact]
    public void Lobby_updates_its_texts_and_its_countdown_while_it_is_open()
    {
        StartGame();
        // 1800 seconds are 30 minutes, so a moment later the countdown starts with "29m". The rest
        // of the check has to stay within that minute, because TimeLeft looks for this prefix.
        NoAdsManager.Instance.GainNoAdsTime(1800, "gift");
        game.GoTo(ScreenType.Gameplay);
        game.GoTo(ScreenType.MainMenu);
        var left = TimeLeft();
        game.Wait(2);
        Assert.NotEqual(left, TimeLeft());

        Assert.Contains("Snowfall", game.Texts);
        // The lobby is not left between the two checks, so the German name can only appear if the
        // open lobby renews its texts itself.
        Locally.ChangeSelectedLanguageId("de");
        game.Wait(1);
        Assert.Contains("Schneefall", game.Texts);

        // Single also fails when two texts start with "29m", so the comparison can't mix up two
        // countdowns.
        string TimeLeft() => game.Texts.Single(static text => text.StartsWith("29m", StringComparison.Ordinal));
    }

    [Fact]
    public void Season_event_grants_its_milestone_reward_and_its_final_reward()
    {
        StartGame();
        game.Wait(1);
        Assert.Contains("Snowfall", game.Texts);
        game.Tap("Snowfall");
        Answer<SeasonHowToPlayPopUp>();
        // Closing a popup and storing its flag need not fall in the same frame. The test goes on
        // only when all three flags are set, as it then edits the same save.
        game.WaitFor(
            static () => Saved is { unlockShown: true, tutorialDone: true, widgetOpened: true },
            "the event to be known"
        );

        var hints = SaveManager.Hints;
        // The index counts from zero: with 9 levels completed, index 9 is the button "Level 10"
        // that Win taps.
        Saved.completedLevels = 9;
        Saved.currentLevelIndex = 9;
        Win(10);
        WaitFor<GiftPopup>();
        // The open popup has granted nothing yet. The three hints of the level 10 gift arrive only
        // after the player has answered it.
        Assert.Equal(hints, SaveManager.Hints);
        Answer<GiftPopup>();
        game.WaitFor(static () => Saved.claimedMilestoneLevels is [10], "the gift to be granted");
        Assert.Equal(hints + 3, SaveManager.Hints);

        // Skips to the last of the 25 levels. The hints are still compared with the count from
        // before the first gift: 3 from level 10 and 10 from the final gift make 13.
        Saved.completedLevels = 24;
        Saved.currentLevelIndex = 24;
        Win(25);
        Answer<SeasonCompletionPopUp>();
        game.WaitFor(static () => Saved.finalClaimed, "the large gift to be granted");
        game.Wait(1);
        Assert.Equal(hints + 13, SaveManager.Hints);
        Assert.Contains("Finished", game.Texts);
        // The lobby must show the new total with thousands separators, for example "1,500" for
        // 1500 coins.
        Assert.Contains(SaveManager.Coins.ToString("N0", CultureInfo.InvariantCulture), game.Texts);
    }

    [Fact]
    public void Event_shows_its_remaining_time_in_the_lobby_and_in_its_window()
    {
        StartGame();
        // With both flags set, neither the intro nor the instructions come up, and OpenEventWindow
        // leads to the event's window itself.
        Saved.tutorialDone = Saved.unlockShown = true;
        game.Wait(1);
        Assert.Contains(game.Texts, IsTime);
        Event.OpenEventWindow();
        WaitFor<SeasonEventScreen>();
        game.Wait(1);
        // Searches only the popup's own texts, because the lobby behind it shows a time of the
        // same form, which would satisfy the check.
        Assert.Contains(game.Screen.TextsOf(PopUpsManager.CurrentPopUp!.Object), IsTime);

        // The whole text must consist of days and hours, such as "12d 5h". A countdown in minutes
        // doesn't match.
        static bool IsTime(string text) => Regex.IsMatch(text, "^[0-9]+d [0-9]+h$");
    }

    [Fact]
    public void Tooltip_of_an_event_gift_shows_its_first_reward_until_the_player_scrolls()
    {
        StartGame();
        Saved.tutorialDone = Saved.unlockShown = true;
        Event.OpenEventWindow();
        WaitFor<SeasonEventScreen>();
        game.Wait(1);
        game.Screen.Tap(
            TestGame.PositionOf(
                game.Screen.Stage.FindAll<SeasonGiftboxView>()
                    .Single(static gift => gift.Type == SeasonGiftboxType.Large)
            )
        );
        game.Wait(0.5);
        // The comparison is with a complete list, so a second reward in the tooltip would fail the
        // test as well.
        Assert.Equal(["x500"], FindTooltips());

        // Scroll the levels.
        game.Screen.Drag(new Vector2(540, 1000), new Vector2(300, 1000));
        game.Wait(0.5);
        Assert.Empty(FindTooltips());

        // Empty texts are left out, so the result is empty both when no tooltip exists and when
        // one is left without text.
        IEnumerable<string> FindTooltips() =>
            game
                .Screen.Stage.FindAll<SeasonRewardTooltip>()
                .SelectMany(tooltip => game.Screen.TextsOf(tooltip.Object))
                .Where(static text => text.Length > 0);
    }

    /// <summary>
    /// The boundary is exact: at level 18 the unannounced event shows "Level 18", and at level 19
    /// it no longer does.
    /// </summary>
    [Theory]
    [InlineData(Unlocked, true)]
    [InlineData(Unlocked + 1, false)]
    public void Unannounced_event_shows_its_unlock_level_only_to_players_who_have_just_reached_it(
        int level,
        bool isShown
    )
    {
        StartGame();
        SaveManager.CurrentLevel = level;
        // Answering the intro in StartGame has marked the event as announced. The mark is taken
        // back and the lobby refreshed in place, without a screen change that could bring the
        // intro again.
        Saved.unlockShown = false;
        Event.RefreshLobby();
        game.Wait(0.1);
        Assert.Equal(isShown, game.Screen.Stage.FindAll<SeasonEventLobbyView>().Any(ShowsUnlockLevel));

        bool ShowsUnlockLevel(SeasonEventLobbyView view) =>
            game.Screen.TextsOf(view.Object).Contains($"Level {Unlocked}");
    }

    [Fact]
    public void Uncompleted_season_event_is_followed_by_a_new_one_without_progress()
    {
        StartGame();
        // Twelve levels lie past the gift at level 10 and short of the 25 for the final gift. The
        // event therefore ends as failed but still owes three hints.
        Saved.completedLevels = 12;
        Saved.currentLevelIndex = 12;
        var first = Event.EventId;
        var hints = SaveManager.Hints;

        // On day 13 the event is over and the next has not begun. The id is still the first one,
        // the owed gift comes before the result, and the lobby button is hidden.
        CalendarOffset.Days = 13;
        Restart();
        Answer<GiftPopup>();
        WaitFor<SeasonFailedPopUp>();
        Assert.Contains(game.Texts, static text =>
            text.StartsWith("Everything you won in ‘Snowfall’", StringComparison.Ordinal)
        );
        Answer<SeasonFailedPopUp>();
        game.WaitFor(static () => Saved.failedAcknowledged, "the result");
        Assert.Equal((first, hints + 3), (Event.EventId, SaveManager.Hints));
        Assert.False(Event.ShouldShowLobbyWidget);

        // By day 16 the next event has replaced the first, so progress starts at zero and the
        // intro comes again.
        CalendarOffset.Days = 16;
        Restart();
        Assert.NotEqual(first, Event.EventId);
        Assert.Equal((0, false), (Saved.completedLevels, Saved.finalClaimed));
        Answer<SeasonUnlockOverlay>();
        game.Wait(1);
        Assert.Contains("Snowfall", game.Texts);
        // The second run of the same theme takes its levels from a folder of its own, so players
        // don't get the boards of the first run again.
        Assert.StartsWith(
            "season_levels/snowfall-2/",
            ConfigController.Instance.GetConfig<ThematicLevelsCollection>().GetUrlForLanguage("en")
        );
    }

    /// <summary>
    /// One case passes through the pause between two events on day 13. The other jumps from the
    /// first event straight into the second.
    /// </summary>
    [Theory]
    [InlineData(13, 16)]
    [InlineData(16)]
    public void Next_season_event_is_announced_in_the_lobby_without_a_restart(params int[] days)
    {
        StartGame();
        Saved.completedLevels = 12;
        Saved.currentLevelIndex = 12;
        var first = Event.EventId;
        var hints = SaveManager.Hints;

        // There is no restart here: Answer waits until the open lobby has noticed the new day and
        // shows the popups by itself.
        CalendarOffset.Days = days[0];
        Answer<GiftPopup>();
        Answer<SeasonFailedPopUp>();
        Assert.Equal(hints + 3, SaveManager.Hints);

        // With a single value, days[^1] is the same as days[0], so this changes nothing and the
        // intro of the next event follows the result directly.
        CalendarOffset.Days = days[^1];
        Answer<SeasonUnlockOverlay>();
        Assert.NotEqual(first, Event.EventId);
        Assert.Equal((0, hints + 3), (Saved.completedLevels, SaveManager.Hints));
        game.Tap("Snowfall");
        Answer<SeasonHowToPlayPopUp>();
        // Winning a level shows that the new event can be played in the same session. Level 1 has
        // no gift, so the hints stay at the three from the old event.
        Win(1);
        Assert.Equal((1, hints + 3), (Saved.completedLevels, SaveManager.Hints));
        Assert.Equal(
            "season_levels/snowfall-2/en",
            ConfigController.Instance.GetConfig<ThematicLevelsCollection>().GetUrlForLanguage("en")
        );
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Locked_season_event_button_disappears_when_the_event_ends()
    {
        StartGame();
        // One level too low for the event, so the lobby, once entered again, has to show the
        // locked button with the level that opens it.
        SaveManager.CurrentLevel = Unlocked - 1;
        game.GoTo(ScreenType.Gameplay);
        game.GoTo(ScreenType.MainMenu);
        Assert.Superset(new HashSet<string> { "Snowfall", $"Level {Unlocked}" }, game.Texts.ToHashSet());
        // The player stays in the lobby, so the button has to go through the lobby's own update
        // within two seconds.
        CalendarOffset.Days = 13;
        game.Wait(2);
        Assert.DoesNotContain("Snowfall", game.Texts);
    }

    /// <param name="final">
    /// Number of levels that the settings require for the final gift. The event has 25 levels.
    /// </param>
    [Theory]
    [InlineData(25)]
    [InlineData(30)]
    public void Uncollected_season_event_rewards_are_granted_once_after_the_next_event_started(int final)
    {
        StartGame();
        // Replace does nothing when the text is missing. This check makes sure that the case with
        // 30 really changes the settings stored in the save.
        Assert.Contains("25", Saved.gifts);
        Saved.gifts = Saved.gifts.Replace("25", $"{final}");
        Saved.completedLevels = 25;
        Saved.currentLevelIndex = 25;
        var first = Event.EventId;
        var hints = SaveManager.Hints;

        CalendarOffset.Days = 16;
        Restart();
        Assert.NotEqual(first, Event.EventId);
        // The hints are already there before the popup is answered. After the event has been
        // replaced, 3 + 10 hints are granted at the start, and the popup only tells of them.
        Assert.Equal((0, hints + 13), (Saved.completedLevels, SaveManager.Hints));
        Answer<GiftPopup>();
        // A second start must find the gifts marked as claimed, otherwise the same 13 hints would
        // be added again.
        Restart();
        Assert.Equal(hints + 13, SaveManager.Hints);
    }

    [Fact]
    public void Uncollected_gifts_of_two_season_events_are_added_up_in_one_popup()
    {
        StartGame();
        Saved.completedLevels = 25;
        Saved.currentLevelIndex = 25;
        // The copy is a separate record, so the changes below don't touch the current event. Its
        // other start date makes it a different run, and its lists are emptied so that all its
        // gifts are still owed.
        var earlier = JsonRecord.Copy(Saved);
        earlier.boundStartDateUtc = "2020-01-01T00:00:00.0000000Z";
        earlier.claimedMilestoneLevels = [];
        earlier.others = [];
        Saved.others.Add(earlier);
        var hints = SaveManager.Hints;

        CalendarOffset.Days = 16;
        Restart();
        WaitFor<GiftPopup>();
        // Each of the two runs owes 13 hints, and the one popup has to show their sum of 26.
        Assert.Equal(hints + 26, SaveManager.Hints);
        Assert.Contains("26", game.Texts);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Uncollected_season_event_rewards_are_granted_once_after_a_merge_with_another_device(
        bool isMetInTheLobby
    )
    {
        StartGame();
        Saved.completedLevels = 25;
        Saved.currentLevelIndex = 25;
        // Taken before the progress is set back, so this copy keeps the 25 completed levels that
        // the merge brings in later.
        var previous = JsonRecord.Copy(Saved);
        var hints = SaveManager.Hints;

        // Simulate another device without this progress.
        Saved.completedLevels = 0;
        CalendarOffset.Days = 16;
        Restart();
        Assert.NotEqual(previous.boundEventId, Event.EventId);
        Answer<SeasonUnlockOverlay>();
        // Removes what this device remembers of the earlier event, so that the completed levels
        // can only come from the merged copy.
        Saved.others.Clear();
        Saved.Merge(previous);
        SaveManager.SaveSeasonEvent();
        // Merging alone grants nothing. The gifts are given out at the next visit to the lobby or
        // at the next start, which the two cases below try.
        Assert.Equal(hints, SaveManager.Hints);
        if (isMetInTheLobby)
        {
            game.GoTo(ScreenType.Gameplay);
            game.GoTo(ScreenType.MainMenu);
        }
        else
        {
            // Restarts without the usual two seconds, so that the lobby that is still open has no
            // time to grant the gifts first.
            Restart(after: 0);
        }

        Answer<GiftPopup>();
        Assert.Equal(hints + 13, SaveManager.Hints);
        Restart();
        Assert.Equal(hints + 13, SaveManager.Hints);
    }

    [Fact]
    public void Temporarily_fast_clock_loses_no_season_event_progress_and_grants_no_reward_twice()
    {
        StartGame();
        Saved.completedLevels = 12;
        Saved.currentLevelIndex = 12;
        var first = Event.EventId;
        var hints = SaveManager.Hints;

        // The clock runs ahead into the next event, where the gift of the first one is paid out.
        // Afterwards it is set back.
        CalendarOffset.Days = 16;
        Restart();
        Assert.NotEqual(first, Event.EventId);
        Answer<GiftPopup>();

        CalendarOffset.Days = 0;
        Restart();
        // The first event returns with its 12 levels. Its gift was paid while the clock was ahead,
        // so the hints stay at plus three.
        Assert.Equal((first, 12, hints + 3), (Event.EventId, Saved.completedLevels, SaveManager.Hints));
        Event.OpenEventWindow();
        game.Wait(1);
        // Level 13 follows the 12 completed ones, which shows that the window uses the restored
        // progress too.
        Assert.Contains("Level 13", game.Texts);
        Assert.False(PopUpsManager.IsOpen<GiftPopup>());
    }

    [Fact]
    public void Season_event_level_does_not_start_if_the_event_ended_while_its_popup_was_open()
    {
        StartGame();
        Saved.completedLevels = 5;
        Saved.currentLevelIndex = 5;
        Saved.tutorialDone = true;
        Event.OpenEventWindow();
        game.Wait(1);
        // The window still shows the level buttons of an event that is now over. Tapping one must
        // lead to the result and not to a board.
        CalendarOffset.Days = 13;
        game.Tap("Level 6");
        Answer<SeasonFailedPopUp>();
        game.WaitFor(static () => Saved.failedAcknowledged, "the result");
        Assert.Equal(5, Saved.currentLevelIndex);
    }

    [Fact]
    public void Season_event_reward_waits_until_the_instructions_popup_is_closed()
    {
        StartGame();
        // Ten completed levels make the first gift due as soon as the window opens.
        Saved.completedLevels = 10;
        Saved.currentLevelIndex = 10;
        Event.OpenEventWindow();
        // The wait is short so that the instructions are opened before the gift's popup. In the
        // three seconds after that the gift must not cover or replace them.
        game.Wait(0.3);
        game.Tap("?");
        game.Wait(3);
        Assert.IsType<SeasonHowToPlayPopUp>(PopUpsManager.CurrentPopUp);
        Answer<SeasonHowToPlayPopUp>();
        Answer<GiftPopup>();
    }

    [Fact]
    public void End_of_a_season_event_is_announced_after_another_popup_is_closed()
    {
        StartGame();
        // Five levels are below the first gift, so the result is the only popup that the end of
        // the event brings.
        Saved.completedLevels = 5;
        Saved.currentLevelIndex = 5;
        var settings = game.Open(PopUpType.Settings);
        CalendarOffset.Days = 13;
        game.Wait(2);
        Assert.Same(settings, PopUpsManager.CurrentPopUp);
        settings.Close();
        Answer<SeasonFailedPopUp>();
        game.WaitFor(static () => Saved.failedAcknowledged, "the result");
    }

    /// <summary>Presses Play at different times before each of the event's popups would open.</summary>
    [Theory]
    [InlineData("intro")]
    [InlineData("how to play")]
    [InlineData("end of the event")]
    [InlineData("next event")]
    public void Season_event_popups_do_not_open_after_the_player_has_started_a_level(string news)
    {
        StartGame();
        // Sixteen rounds press Play from 0 to 1.8 seconds after the lobby has appeared, in steps
        // of 0.12 seconds.
        for (var moment = 0; moment < 16; moment++)
        {
            // All rounds share one game, so each first puts back the day and the flags that the
            // round before has changed.
            CalendarOffset.Days = 0;
            game.Wait(1);
            Saved.unlockShown = news != "intro";
            Saved.tutorialDone = news != "how to play";
            Saved.completedLevels = news is "end of the event" or "next event" ? 12 : 0;
            Saved.failedAcknowledged = false;
            Saved.claimedMilestoneLevels.Clear();
            game.GoTo(ScreenType.Gameplay);
            // Starts the way to the lobby by its event and waits only until the transition is
            // gone, so that the moments count from the lobby's first appearance.
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
            game.WaitFor(
                static () =>
                    ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && TransitionScreen.Up == null,
                "the lobby"
            );
            CalendarOffset.Days = news switch
            {
                "end of the event" => 13,
                "next event" => 16,
                _ => 0,
            };
            // The instructions don't come up in the lobby by themselves. Only opening the event's
            // window brings them.
            if (news == "how to play")
            {
                Event.OpenEventWindow();
                game.Wait(0.3);
            }

            game.Wait(0.12 * moment);
            var play = game.Screen.Stage.FindAll<Button>().Last(static button => button.Style == SurfaceStyle.Sun);
            game.Screen.Tap(TestGame.PositionOf(play));
            // Watches four seconds in steps of 0.1, long enough to catch a popup that was
            // scheduled before the tap and opens late.
            for (var wait = 0; wait < 40; wait++)
            {
                game.Wait(0.1);
                // An event popup may open as long as the lobby is shown, since the tap may have
                // come too late to start a level. It fails the test only during a transition or on
                // another screen.
                Assert.False(
                    (TransitionScreen.Up != null || ScreenTransitionManager.CurrentScreen != TransitionScreenType.Lobby)
                        && game.Screen.Stage.FindAll<PopUp>()
                            .FirstOrDefault(static popUp =>
                                popUp.IsOpening
                                && popUp
                                    is SeasonUnlockOverlay
                                        or SeasonHowToPlayPopUp
                                        or SeasonFailedPopUp
                                        or GiftPopup
                            ) != null,
                    $"{game.Screen.Stage.FindAll<PopUp>().LastOrDefault()?.GetType().Name} opens on the board, {0.12 * moment:0.00} s after the lobby"
                );
            }

            // Popups left over from this round would take the next round's tap on Play.
            game.CloseLobbyPopups();
        }
    }

    [Fact]
    public void End_of_a_season_event_during_an_ad_is_announced_in_the_lobby()
    {
        StartGame();
        // These values have to be in place before the ads are enabled, so that the tap on the
        // level brings an ad at once.
        var ads = ConfigController.Instance.GetConfig<AdsSettings>();
        ads.showInterAfterPlayButtonSeasonEvent = 1;
        ads.interstitialStartTimeout = 0;
        game.EnableAds();
        Saved.completedLevels = 5;
        Saved.currentLevelIndex = 5;
        Saved.tutorialDone = true;
        Event.OpenEventWindow();
        game.Wait(1);
        game.Tap("Level 6");
        game.WaitFor(static () => AdNetwork.Instance.Screen.IsOpen, "the ad");
        // The event ends while the ad covers the game, after the level has been chosen. The board
        // still opens, and the result has to wait for the lobby.
        CalendarOffset.Days = 13;
        game.WatchAd();
        game.WaitFor(static () => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay, "the board");
        game.Wait(5);
        Assert.False(PopUpsManager.IsOpen<SeasonFailedPopUp>());
        game.GoTo(ScreenType.MainMenu);
        Answer<SeasonFailedPopUp>();
    }

    [Fact]
    public void Season_event_level_won_on_two_devices_counts_once()
    {
        StartGame();
        Saved.tutorialDone = true;
        Event.OpenEventWindow();
        game.Wait(1);
        game.Tap("Level 1");
        game.WaitFor(
            static () =>
                GameMode.Current is SeasonEventMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the event's level"
        );
        game.Wait(2);
        // The same event id and start date make this the same run of the event, so the merge joins
        // both records instead of keeping them apart.
        var elsewhere = new SeasonEventSaveData
        {
            boundEventId = Saved.boundEventId,
            boundStartDateUtc = Saved.boundStartDateUtc,
            completedLevels = 5,
            currentLevelIndex = 6,
        };
        Saved.Merge(elsewhere);
        game.Solve();
        game.GoToLobby();
        // Level 1 was started before the merge and won after it. It is already among the other
        // device's five levels, so the count must not become six.
        Assert.Equal(5, Saved.completedLevels);
    }

    public void Dispose()
    {
        // The game goes first, because it still uses the files and the backend. The backend is
        // static, so it is set back for the tests that follow.
        game.Dispose();
        TestGame.SetBackend(TestGame.FastBackend);
        files.Dispose();
    }

    private void StartGame()
    {
        // Backend and settings must be in place before the game is created, which reads them while
        // it starts.
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "holidayOffer": 0 }"""
        );
        game = new();
        // Puts the player at the event's level and marks the other introductions as shown, so that
        // the event's intro is the popup that Answer finds below.
        SaveManager.CurrentLevel = Unlocked;
        DailyChallengeManager.Instance.IsSplashShown = true;
        SaveManager.IsColorLevelSplashShown = true;
        ConfigController.Instance.GetConfig<GameplaySettings>().dailyGoals = 0;
        // Also ends when no event is available, so that a missing event shows up in the next steps
        // and not as a wait for its art.
        game.WaitFor(static () => Event.IsThemeArtReady || !Event.IsAvailable, "the art of the event");
        game.GoTo(ScreenType.MainMenu);
        Answer<SeasonUnlockOverlay>();
    }

    private void Restart(double after = 2)
    {
        // Gives the old game time to finish and store what it is doing. Pass 0 to cut that off.
        game.Wait(after);
        game.Dispose();
        game = new(BootScene.Build());
        // Returns as soon as the event is known and answers no popup, so tests can check what the
        // start itself brings.
        game.WaitFor(static () => Stage.Current!.SceneName == "Gameplay" && Event.EventId != null, "the event");
    }

    /// <summary>Starts the event's next level from its window, wins it and returns.</summary>
    private void Win(int level)
    {
        // After an earlier win the event's window may be open again. It is closed first, so that
        // the level button tapped below belongs to a newly opened window.
        if (PopUpsManager.IsOpen<SeasonEventScreen>(out var previous))
        {
            previous.Close();
            game.WaitFor(() => !previous.IsActiveAndEnabled, "the window to close");
            game.Wait(0.5);
        }

        Event.OpenEventWindow();
        game.Wait(1);
        game.Tap($"Level {level}");
        // The board must be loaded, belong to the event and accept input, otherwise the moves of
        // Solve would be lost.
        game.WaitFor(
            static () =>
                LevelManager.Instance.CurrentLoadedLevel != null
                && GameMode.Current is SeasonEventMode
                && GameManager.AcceptInput
                && GameManager.Instance.IsGameActive,
            "the event's level"
        );
        game.Wait(2);
        game.Solve();
        game.GoToLobby();
    }

    /// <summary>
    /// A popup that is still opening doesn't count: it must be the current one and already take
    /// input.
    /// </summary>
    private void WaitFor<T>()
        where T : PopUp =>
        game.WaitFor(
            static () => PopUpsManager.CurrentPopUp is T { InputEnabled: true, IsActiveAndEnabled: true },
            typeof(T).Name
        );

    private void Answer<T>()
        where T : PopUp
    {
        WaitFor<T>();
        game.Wait(1);
        var popUp = PopUpsManager.CurrentPopUp!;
        // Taps the popup's first button, or the popup itself when it has none.
        game.Screen.Tap(TestGame.PositionOf(popUp.Object.Find<Button>() ?? (Component)popUp));
        // Waits for this very popup to go, because another one may already have become the current
        // popup.
        game.WaitFor(() => !popUp.IsActiveAndEnabled, $"{typeof(T).Name} to go");
        game.Wait(0.1);
    }
}
