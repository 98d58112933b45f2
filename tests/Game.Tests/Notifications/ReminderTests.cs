/*
 * Plays the game with a simulated clock and checks when reminders are scheduled, shown, postponed
 * or left out. The test object itself serves as the desktop's notification service and alarm: the
 * constructor installs it in the static Desktop properties, and the alarm time that the game asks
 * for lands in due. Hide then acts as the alarm by moving the clock and recording the saved
 * reminder once due has passed. Tests set the delays with SetHours, let time pass with Leave, Hide
 * or Restart, and compare shown, due and the saved state. Dispose puts the earlier desktop
 * services back.
 */
namespace Lexora.Game.Tests.Notifications;

/// <summary>Tests reminders with a simulated clock, notification service and alarm.</summary>
public sealed class ReminderTests : IDisposable, INotifications, IAlarm
{
    private readonly TestFiles files = new();
    /// <summary>
    /// Field initializers run before the constructor body, so this holds the services from before
    /// they are replaced.
    /// </summary>
    private readonly (INotifications, IAlarm) previous = (Desktop.Notifications, Desktop.Alarm);
    private readonly List<string> shown = [];
    private readonly List<string> icons = [];
    private bool areRemindersSupported = true;
    /// <summary>
    /// The time last passed to IAlarm.Set, in UTC; null if there is no alarm or Hide has let it go
    /// off.
    /// </summary>
    private DateTime? due;
    private TestGame? game;

    public ReminderTests()
    {
        Desktop.Notifications = this;
        Desktop.Alarm = this;
        NotificationCenter.IsAllowed = true;
    }

    /// <summary>
    /// Nothing is raised here, so subscribers needn't be kept; a click is simulated with
    /// NotifyReopened and the reminder's link.
    /// </summary>
    event Action<uint, string>? INotifications.Pressed
    {
        add { }
        remove { }
    }

    event Action<uint>? INotifications.Closed
    {
        add { }
        remove { }
    }

    private static NotificationState State => PlayerSave.Instance.NotificationState;

    [Fact]
    public void Reminder_permission_is_not_requested_again_after_a_refusal()
    {
        NotificationCenter.IsAllowed = false;
        game = new();
        Assert.Equal(0, OneSignalService.PermissionRequestCount);

        // A start without support must not use up the question: the loop below still expects it.
        areRemindersSupported = false;
        Restart();
        areRemindersSupported = true;
        for (var start = 0; start < 2; start++)
        {
            // Closing the game doesn't count as an answer to the permission request.
            game.Dispose();
            files.ReloadValues();
            game = new(BootScene.Build());
            game.WaitFor(PopUpsManager.IsOpen<ReminderPopup>, "the question");
            // After 30 seconds without an answer the game must still be in the boot scene, because
            // the question holds up the start.
            game.Wait(30);
            Assert.Equal("Boot", game.Screen.Stage.SceneName);
        }

        game.Tap("No");
        game.GoToBoard();
        Leave(hours: 30);
        Assert.Empty(shown);

        Restart();
        Assert.Equal((false, 1), (NotificationCenter.IsAllowed, OneSignalService.PermissionRequestCount));
    }

    [Fact]
    public void Settings_have_a_reminder_switch_only_if_the_desktop_supports_reminders()
    {
        game = new();
        Leave(hours: 1);
        Assert.NotNull(due);
        game.Open(PopUpType.Settings);
        Toggle();
        // Switching off must clear the alarm as well as the permission; switching on again must
        // set a new one.
        Assert.Equal((false, null), (NotificationCenter.IsAllowed, due));
        Toggle();
        Assert.True(NotificationCenter.IsAllowed && due != null);

        areRemindersSupported = false;
        Restart();
        game.Open(PopUpType.Settings);
        Assert.DoesNotContain("Reminders", game.Texts);
    }

    [Fact]
    public void Reminders_appear_in_order_and_are_postponed_if_the_player_returns_earlier()
    {
        game = new();
        SetHours(24, 48, 72);
        // With delays of 24, 48 and 72 hours, 2 hours away only postpone the first reminder. After
        // 30 hours it has appeared and the second is due 48 hours after the return; 47 hours
        // postpone that one, 100 let it appear. After 73 more the third has appeared and the index
        // wraps to 0.
        Leave(hours: 2);
        AssertScheduled(0, 24);
        Leave(hours: 30);
        AssertScheduled(1, 48);
        Leave(hours: 47);
        AssertScheduled(1, 48);
        Leave(hours: 100);
        AssertScheduled(2, 72);
        Leave(hours: 73);
        AssertScheduled(0, 24);
        Assert.Equal(
            [
                "Your next board is ready: Can you see what belongs together?",
                "Time for a short break?: One board, a few minutes, a clear head.",
                "The words are all mixed up: You know where they belong.",
            ],
            shown
        );
        Assert.All(icons, static icon => Assert.True(File.Exists(icon)));
    }

    [Theory]
    [InlineData(2, 0)]
    [InlineData(30, 1)]
    public void Delay_of_a_reminder_starts_when_the_game_is_closed(double hours, int next)
    {
        game = new();
        SetHours(24, 48, 72);
        game.Screen.Time.Advance(20 * 60 * 60);
        // Counted from after the 20 hours of play: 2 hours stay within the delay of 24 and keep
        // index 0, 30 exceed it and lead to 1. Restart doesn't go through Hide, so shown stays
        // empty and the index has to tell.
        var time = game.Screen.Time.UtcNow.AddHours(hours);
        Restart(time);
        Assert.Equal(next, State.currentIndex);
        Assert.True(
            NotificationCenter.Instance.IsScheduled(
                int.Parse(State.scheduledNotificationId, CultureInfo.InvariantCulture)
            )
        );
    }

    [Theory]
    [InlineData("focuses the window")]
    [InlineData("focuses another window")]
    [InlineData("wakes the computer")]
    [InlineData("starts a level")]
    public void Using_the_game_restarts_the_delay_until_the_next_reminder(string activity)
    {
        game = new();
        SetHours(24, 48, 72);
        Leave(hours: 1);
        // The window starts without focus only where gaining it is the activity, so that the later
        // call is a real change.
        game.Screen.Stage.NotifyFocus(activity != "focuses the window");
        game.Wait();
        // Brings the game to 23 hours, one short of the reminder, in steps of a minute with a
        // frame after each.
        for (var minute = 0; minute < 23 * 60; minute++)
        {
            game.Screen.Time.Advance(60);
            game.Wait();
        }

        switch (activity)
        {
            case "starts a level":
                game.Open(3);
                break;
            case "wakes the computer":
                // Half an hour passes between two frames here, unlike the steps of a minute above,
                // as when a computer has slept.
                game.Screen.Time.Advance(30 * 60);
                game.Wait();
                break;
            default:
                game.Screen.Stage.NotifyFocus(activity == "focuses the window");
                game.Wait();
                break;
        }

        AssertScheduled(0, 24);
        // AssertScheduled reads only the saved state, so the alarm is checked too. If it had not
        // been moved, it would be due in an hour or less.
        Assert.InRange((due!.Value - game.Screen.Time.UtcNow).TotalHours, 22, 24);
    }

    [Fact]
    public void Clicking_a_reminder_notification_schedules_the_next_one()
    {
        game = new();
        SetHours(24, 48, 72);
        Hide(hours: 25);
        // Kept before the first click, because the second click must repeat the link of the same
        // reminder and change nothing.
        var link = Reminder.Saved!.Link;
        Click();
        AssertScheduled(1, 48);
        Click();
        AssertScheduled(1, 48);

        Restart(game.Screen.Time.UtcNow.AddHours(49), Reminder.Saved!.Link);
        Assert.Equal(2, State.currentIndex);

        void Click()
        {
            _ = game!.Screen.Stage.NotifyReopened(link);
            game.Wait();
        }
    }

    [Fact]
    [ExpectedErrors("No notifications configured")]
    public void No_reminder_appears_if_reminders_are_switched_off_or_not_configured()
    {
        game = new();
        SetHours();
        // A reminder scheduled before the list was emptied could otherwise still become due during
        // Leave.
        LocalNotificationService.Instance.CancelAllNotifications();
        Leave(hours: 100);
        Assert.Equal(0, State.currentIndex);

        SetHours(24);
        LocalNotificationService.Instance.EnableNotifications(false);
        Leave(hours: 100);
        Assert.Empty(shown);

        LocalNotificationService.Instance.EnableNotifications(true);
        // Although 100 hours hold the delay of 24 four times, one reminder appears, as Hide shows
        // at most one per absence.
        Leave(hours: 100);
        Assert.Single(shown);
    }

    [Fact]
    public void Reminder_switch_schedules_nothing_if_the_settings_disable_reminders()
    {
        files.OverrideSettings(typeof(LocalNotificationConfigs), """{ "notificationsEnabled": false }""");
        game = new();
        game.Open(PopUpType.Settings);
        Toggle();
        Toggle();
        // The player's permission and the setting are separate: the switch is on again, yet no
        // alarm is set.
        Assert.Equal((true, null), (NotificationCenter.IsAllowed, due));
    }

    /// <summary>
    /// The largest int in hours is about 245,000 years, beyond what DateTime can hold. NaN is
    /// neither above nor below any limit, and 0 or -1 would be due at once.
    /// </summary>
    [Theory]
    [InlineData(int.MaxValue)]
    [InlineData(float.NaN)]
    [InlineData(0)]
    [InlineData(-1)]
    [ExpectedErrors("has an invalid delay")]
    public void Reminder_with_an_invalid_delay_does_not_affect_other_reminders(float invalid)
    {
        game = new();
        SetHours(invalid, 24, 48);
        Leave(hours: 25);
        Assert.Single(shown);
        // Index 0 is passed over, index 1 appeared after 24 of the 25 hours, and so index 2 is
        // next.
        AssertScheduled(2, 48);
        // Pending writes finish first. Then a folder takes the name reminder.txt.new, so that no
        // file can be written there, and two more absences must pass without a logged exception.
        Files.Flush();
        Directory.CreateDirectory(Path.Combine(Files.DataFolder, "reminder.txt.new"));
        Leave(hours: 1);
        Leave(hours: 1);
        Assert.DoesNotContain(game.Errors, static error => error.Contains("Exception"));
    }

    [Fact]
    public void Notification_from_the_developers_is_not_shown_while_the_game_has_the_focus()
    {
        game = new();
        OneSignalService.Instance.Initialize();
        OneSignalService.Instance.Receive("New words", "Every week");
        game.Wait(1);
        // Losing the focus afterwards must not bring up the message that came while the game had
        // it.
        game.Screen.Stage.NotifyFocus(false);
        game.Wait(1);
        Assert.Empty(shown);

        OneSignalService.Instance.Receive("New words", "Every week");
        game.Wait(1);
        Assert.Equal(["New words: Every week"], shown);
    }

    [Fact]
    [ExpectedErrors("row 2 is ignored", "Ignored a message without an ID")]
    public void Notification_from_the_developers_appears_once_and_in_the_players_language()
    {
        // Only the last row may appear: the first ended in 2025, the second ends on 30 February
        // and the third has no words. The last has a German title but no German text, and both
        // parts are expected in English.
        File.WriteAllText(
            files.ReplaceContent("backend", "messages.json"),
            """
            [
              { "id": "old", "from": "2025-01-01", "until": "2025-02-01", "title": { "en": "Old" }, "text": { "en": "No news" } },
              { "id": "invalid", "from": "2026-01-01", "until": "2027-02-30", "title": { "en": "Invalid" }, "text": { "en": "No day" } },
              { "id": "empty", "from": "2026-01-01", "until": "2027-02-01", "title": {}, "text": {} },
              { "id": "all new", "from": "2026-01-01", "until": "2027-02-01", "title": { "de": "Neu", "en": "New" }, "text": { "en": "Words" } },
            ]
            """
        );
        game = new();
        game.Wait(5);
        Assert.Empty(shown);
        // In the second round shown already has an entry, so WaitFor returns at once; that round
        // is there to reveal a repetition two hours later.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.Screen.Stage.NotifyFocus(false);
            game.WaitFor(() => shown.Count > 0, "the message");
            game.Screen.Stage.NotifyFocus(true);
            game.Wait(1);
            game.Screen.Time.Advance(2 * 60 * 60);
        }

        Assert.Equal(["New: Words"], shown);
    }

    public void Dispose()
    {
        // The game closes while this object's services and the test folders are still in place; it
        // is null if a test failed before creating one.
        game?.Dispose();
        (Desktop.Notifications, Desktop.Alarm) = previous;
        files.Dispose();
    }

    Task<bool> INotifications.AreAvailable() => Task.FromResult(areRemindersSupported);

    Task<bool> IAlarm.IsAvailable() => Task.FromResult(areRemindersSupported);

    void IAlarm.Set(DateTime? utc) => due = utc;

    Task<uint?> INotifications.Show(string title, string text, string icon)
    {
        icons.Add(icon);
        shown.Add($"{title}: {text}");
        // The ID is the count of entries in shown, so the first notification gets 1.
        return Task.FromResult<uint?>((uint)shown.Count);
    }

    Task INotifications.Withdraw(uint notice) => Task.CompletedTask;

    /// <summary>
    /// Changes the list of the loaded configuration in place, so a game must have been created.
    /// Index 0 gets the keys of NOTIFICATION_1, and a call without arguments leaves the list empty.
    /// </summary>
    private static void SetHours(params float[] hours)
    {
        var reminders = ConfigController.Instance.GetConfig<LocalNotificationConfigs>().notifications;
        reminders.Clear();
        reminders.AddRange(
            hours.Select(
                static (hours, index) =>
                    new LocalNotificationData
                    {
                        titleKey = $"NOTIFICATION_{index + 1}_TITLE",
                        textKey = $"NOTIFICATION_{index + 1}_TEXT",
                        hours = hours,
                    }
            )
        );
    }

    private static void AssertScheduled(int index, double hours)
    {
        Assert.Equal(index, State.currentIndex);
        var time = DateTime.Parse(State.scheduledFireTime, CultureInfo.InvariantCulture);
        // The delay is measured from the game's present time; two minutes of tolerance cover what
        // has passed since the scheduling.
        Assert.Equal(VexDateTime.LocalNow.AddHours(hours), time, TimeSpan.FromMinutes(2));
    }

    /// <summary>Presses the reminder switch in the open settings popup.</summary>
    private void Toggle()
    {
        game!.Tap(Locally.GetLocal(LocallyKeys.NOTIFICATIONS));
        game.Wait(0.5);
    }

    /// <summary>Suspends the game for some hours, and shows the reminder if it becomes due.</summary>
    private void Hide(double hours)
    {
        game!.Screen.Stage.NotifyPause(true);
        // The game gets a frame to react to the pause before the clock jumps, so the delay counts
        // from the start of the absence.
        game.Wait();
        game.Screen.Time.Advance(hours * 60 * 60);
        Files.Flush();
        // A comparison with null is false, so nothing appears without an alarm. Clearing due lets
        // each alarm go off once.
        if (due <= game.Screen.Time.UtcNow && Reminder.Saved is { } reminder)
        {
            due = null;
            shown.Add($"{reminder.Title}: {reminder.Text}");
            icons.Add(reminder.Icon);
        }

        game.Wait();
    }

    /// <summary>Suspends the game for some hours and resumes it.</summary>
    private void Leave(double hours)
    {
        Hide(hours);
        game!.Screen.Stage.NotifyPause(false);
        game.Wait();
    }

    /// <summary>Closes the game and starts it again.</summary>
    private void Restart(DateTime? time = null, string link = "")
    {
        // Closing comes first, so that what the game stores on its way out is there when the
        // values are read anew.
        game!.Dispose();
        files.ReloadValues();
        game = new(BootScene.Build(link));
        // Set before the way to the board, so that the rest of the start sees the new time;
        // without one the clock stays as it is.
        game.Screen.Time.UtcNow = time ?? game.Screen.Time.UtcNow;
        game.GoToBoard();
        game.Wait(1);
    }
}
