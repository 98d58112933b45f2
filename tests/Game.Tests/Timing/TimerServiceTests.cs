/*
 * Checks the game's server time and its play time against a local backend and a device clock that
 * moves only as the test says. The constructor connects a real client to that backend and puts its
 * time three days ahead, but leaves the timer to the tests, because some must change the backend's
 * options first. Initialize then requests the time, Live lets game and backend exchange messages,
 * and Pass lets time go by in one jump. Setting Time.UtcNow stands for a changed device clock,
 * whereas Time.Advance stands for time that really passes.
 */
using Lexora.Bridge;
using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Timing;

/// <summary>Tests server time and play time with manual clocks.</summary>
public sealed class TimerServiceTests : SaveTest
{
    /// <summary>
    /// Far larger than the tolerance of five seconds in AssertIsServerTime, so the device time
    /// can't be mistaken for the server time.
    /// </summary>
    private static readonly TimeSpan Ahead = TimeSpan.FromDays(3);

    private readonly BackendHost backend = new();
    private readonly TimerService timer = new();

    public TimerServiceTests()
    {
        backend.Platform.Options = new() { TimeOffset = Ahead, Faults = { ["*"] = new() { Delay = TimeSpan.Zero } } };
        var client = new SkyloomService { Connect = backend.Connect };
        Stage.Open(
            new("Time")
            {
                backend,
                new DispatcherHelper(),
                new EventManager(),
                new ConfigController(),
                new NetworkManager(),
                new DeepLinkController(),
                timer,
                new ServicesController(),
                client,
                new PlayerSave(),
                new SaveManager(),
            }
        );
        // The client has to be connected before a test initializes the timer, which is why the SDK
        // is checked here.
        NetworkManager.Initialize();
        Assert.NotNull(client.SDK);
        Start();
    }

    [Fact]
    public void Only_test_users_can_change_the_game_time_with_the_device_clock()
    {
        Assert.Equal(Time.UtcNow, VexDateTime.Now);
        Initialize();
        AssertIsServerTime(VexDateTime.Now);

        // Only the device clock jumps. If it was T, the server time stays T + 3 days while the
        // helper expects T + 103 days, hence the 100 days added to the game time.
        Time.UtcNow += TimeSpan.FromDays(100);
        AssertIsServerTime(VexDateTime.Now.AddDays(100));
        // Time that really passes moves both clocks. A game time that stood still would now be 60
        // seconds behind, beyond the tolerance.
        Time.Advance(60);
        AssertIsServerTime(VexDateTime.Now.AddDays(100));
        ServicesController.Instance.IsTestUser = true;
        Assert.Equal(Time.UtcNow, VexDateTime.Now.ToUniversalTime());
    }

    [Theory]
    [InlineData(-60 * 365)]
    [InlineData(7900 * 365)]
    public void Server_time_in_an_impossible_year_is_ignored(int daysAhead)
    {
        // Replaces the offset before the timer asks for the time. The answer lies about 60 years
        // back or 7,900 years ahead, and the game has to stay on the device clock.
        backend.Platform.Options = backend.Platform.Options with { TimeOffset = TimeSpan.FromDays(daysAhead) };
        Initialize();
        Assert.Equal(Time.UtcNow, VexDateTime.UtcNow, TimeSpan.FromSeconds(1));
    }

    [Fact]
    public void Debug_calendar_offset_applies_to_all_clocks_but_not_to_play_time()
    {
        Initialize();
        // Saves the time played so far, so that the second call below has nothing to add except an
        // error caused by the offset.
        timer.RecordSessionTime();
        var device = Clock.UtcNow;
        var server = VexDateTime.Now;
        var played = Save.Playtime;
        CalendarOffset.Days = 40;
        Assert.Equal(device.AddDays(40), Clock.UtcNow);
        Assert.Equal(server.AddDays(40), VexDateTime.Now);
        timer.RecordSessionTime();
        Assert.Equal(played, Save.Playtime);

        // No time has passed, so the clocks must return to exactly the earlier values.
        CalendarOffset.Days = 0;
        Assert.Equal((device, server), (Clock.UtcNow, VexDateTime.Now));
    }

    /// <summary>
    /// Three stretches of 1.7 seconds make 5.1, saved as 5; cutting off each fraction would give 3
    /// and rounding each stretch 6. A stretch of 80,000 seconds counts, but one of 90,000 is
    /// dropped entirely, which leaves 2 + 3 = 5.
    /// </summary>
    [Theory]
    [InlineData(new[] { 1.7, 1.7, 1.7 }, 5)]
    [InlineData(new[] { 0.9 }, 0)]
    [InlineData(new[] { 2, 80_000, 3.0 }, 80_005)]
    [InlineData(new[] { 2, 90_000, 3.0 }, 5)]
    public void Fractions_of_a_second_are_carried_over_when_play_time_is_saved(double[] stretches, long playtime)
    {
        Initialize();
        // Saves what the start has accumulated, so that the difference below covers the stretches
        // alone.
        timer.RecordSessionTime();
        var before = Save.Playtime;
        foreach (var seconds in stretches)
        {
            Time.Advance(seconds);
            timer.RecordSessionTime();
        }

        Assert.Equal(playtime, Save.Playtime - before);
    }

    [Fact]
    public void Play_time_excludes_time_when_the_window_is_hidden_or_the_computer_sleeps()
    {
        // Report the window as shown although it wasn't hidden, as windows do when only their size has changed.
        Initialize();
        Pass(5);
        Stage.NotifyPause(false);
        Pass(5);
        Stage.NotifyPause(true);
        Pass(100);
        Stage.NotifyPause(false);
        Pass(10);
        // The 5 + 5 seconds before hiding are saved and the 100 hidden ones are not. The last 10
        // are still pending, as nothing has saved them yet.
        Assert.InRange(Save.Playtime, 9, 11);

        // Simulate 8 hours of sleep. Meanwhile, the difference between the server time and the device clock grows by 9
        // hours.
        Stage.NotifyPause(true);
        Pass(100);
        backend.Platform.Options = backend.Platform.Options with { TimeOffset = Ahead + TimeSpan.FromHours(9) };
        Time.Advance(8 * 60 * 60);
        // The corrected time arrives while the window is still hidden, so the jump must not count
        // as play time when it is shown again.
        Live();
        Stage.NotifyPause(false);
        Pass(10);
        timer.RecordSessionTime();
        // 5 + 5 + 10 + 10 visible seconds. Neither the hidden stretches nor the 8 hours are
        // included.
        Assert.InRange(Save.Playtime, 29, 31);
        AssertIsServerTime(VexDateTime.Now.AddHours(-9));
    }

    /// <param name="behind">Hours by which the server time is too slow when the player buys a week.</param>
    [Theory]
    [InlineData(62)]
    [InlineData(1)]
    [InlineData(60 * 24)]
    public void Correcting_the_server_time_keeps_purchased_ad_free_days(int behind)
    {
        Initialize();
        Save.AddNoAds(TimeSpan.FromDays(7), NoAdsType.Purchased);
        SetAhead(behind);
        // Only the 8 hours that really passed are deducted, which leaves 160. If the correction
        // counted too, 62 hours would leave 98, and 60 days would use up the whole week.
        Assert.Equal((7 * 24) - 8, NoAdsManager.SavedTimeLeft.TotalHours, 0.1);

        // Repeated corrections don't extend the ad-free time.
        SetAhead(behind + (7 * 24));
        // This time the jump of 168 hours is deducted: 160 - 8 - 168 is below zero, so nothing is
        // left.
        Assert.Equal(0, NoAdsManager.SavedTimeLeft.TotalHours);

        // Sets the offset to the given hours beyond Ahead, not beyond the previous offset. The
        // offset changes before the 8 hours pass, so that the next answer contains it, and the
        // ad-free time is refreshed only after that answer.
        void SetAhead(int hours)
        {
            backend.Platform.Options = backend.Platform.Options with { TimeOffset = Ahead + TimeSpan.FromHours(hours) };
            Time.Advance(8 * 60 * 60);
            Live();
            Save.RefreshNoAds();
        }
    }

    /// <param name="network">
    /// What happens after the computer has slept: the network is reported as available, the game notices by itself that
    /// it can reach the backend, or the game is closed before that.
    /// </param>
    [Theory]
    [InlineData("reported")]
    [InlineData("noticed")]
    [InlineData("closed before")]
    public void Ad_free_days_are_kept_if_a_slow_clock_is_corrected_while_the_computer_sleeps(string network)
    {
        // The backend can't be reached, so the game uses the device clock, which is a day slow.
        SetReachable(false);
        // The Initialize helper can't be used here, since it expects an answer within a few
        // frames. Without one, the timer must give up within 9 seconds and count as initialized.
        timer.Initialize();
        Pass(9);
        Assert.True(timer.Initialized);
        Save.AddNoAds(TimeSpan.FromDays(7), NoAdsType.Purchased);

        // Corrects the slow clock without any time passing. Together with the 8 hours of sleep the
        // device clock moves by 32 hours, of which only 8 may be deducted at the end.
        Time.UtcNow += TimeSpan.FromDays(1);
        Pass(8 * 60 * 60);
        if (network != "closed before")
        {
            // The backend is still silent just after waking, so the correct time can't arrive yet.
            Pass(9);
            SetReachable(true);
            if (network == "reported")
            {
                NetworkManager.TestNetworkOn();
            }
            else
            {
                // No network event is sent. The game has to try again by itself within these 30
                // seconds.
                Pass(30);
            }

            Live();
        }

        // The next start of the game receives the correct time too.
        SetReachable(true);
        Initialize();
        Save.RefreshNoAds();
        Assert.Equal((7 * 24) - 8, NoAdsManager.SavedTimeLeft.TotalHours, 0.1);

        void SetReachable(bool isReachable) =>
            backend.Platform.Options = new()
            {
                Faults =
                {
                    ["*"] = new() { Silent = !isReachable, Delay = TimeSpan.Zero },
                },
            };
    }

    [Fact]
    public void Repeated_network_changes_do_not_multiply_the_requests_for_the_server_time()
    {
        Initialize();
        backend.Platform.Options = new()
        {
            Faults =
            {
                ["*"] = new() { Codes = [2, 2, 0, 2], Delay = TimeSpan.Zero },
            },
        };
        Pass(8 * 60 * 60);
        for (var change = 0; change < 5; change++)
        {
            NetworkManager.TestNetworkOff();
            NetworkManager.TestNetworkOn();
            Live();
        }

        // Listens only from here on, so that requests made during the network changes aren't
        // counted.
        CallLog.Listener = Received.Add;
        // Goes in steps of one second and delivers the answers after each, so that repeated
        // requests happen when they are due. A single jump of 95 seconds would merge them.
        for (var seconds = 0; seconds < 95; seconds++)
        {
            Pass(1);
            Live();
        }

        CallLog.Listener = null;
        // Five network changes must leave one series of requests. With a series for each change,
        // the count would be a multiple of this.
        Assert.Equal(3, Received.Count(static call => call.Contains("requestTimeAsync", StringComparison.Ordinal)));
    }

    /// <summary>
    /// In Berlin it is 00:30 on a day of 23 or 25 hours, which leaves 22.5 or 24.5. Havana skips
    /// midnight in March, so the day ends after 12 hours at 01:00; in November midnight comes twice
    /// and the first one counts.
    /// </summary>
    [Theory]
    [InlineData("Europe/Berlin", "2026-03-28 23:30", 22.5)]
    [InlineData("Europe/Berlin", "2026-10-24 22:30", 24.5)]
    [InlineData("America/Havana", "2026-03-07 17:00", 12)]
    [InlineData("America/Havana", "2026-11-01 03:00", 1)]
    [InlineData("Asia/Kolkata", "2026-03-07 18:00", 0.5)]
    public void Time_left_until_midnight_is_correct_on_days_with_a_daylight_saving_change(
        string zone,
        string utc,
        double hours
    )
    {
        // Makes the game time follow the device clock, which the next statement sets.
        ServicesController.Instance.IsTestUser = true;
        Time.UtcNow = DateTime.Parse(
            utc,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal
        );
        InZone(zone, () =>
        {
            // InZone has cached the previous zone on purpose, so the new one applies only after
            // this.
            TimeZoneInfo.ClearCachedData();
            Assert.Equal(hours, DailyGoalsTimerService.Remaining.TotalHours, 0.001);
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Time_zone_change_is_detected_while_the_game_is_running(bool slept) => InZone("Asia/Tokyo", () =>
        {
            if (slept)
            {
                Pass(10_000);
            }
            else
            {
                Stage.NotifyFocus(false);
                Stage.NotifyFocus(true);
                Run();
            }

            // Lets background work finish before the result is read.
            Frame.WaitForWorkers();
            // Tokyo is 9 hours ahead of UTC all year. The test doesn't clear the cached zone
            // itself, so the game must have noticed the change.
            Assert.Equal(9, (VexDateTime.LocalNow - Time.UtcNow).TotalHours, 0.001);
        });

    [Fact]
    public void Play_time_of_a_level_pauses_in_the_lobby()
    {
        Initialize();
        StartLevel(isContinued: false);
        Pass(5);
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
        Pass(100);
        timer.RecordLevelSessionTime();
        Assert.Equal(5, Played, 0.1f);

        StartLevel(isContinued: true);
        Pass(5);
        // The current game type no longer matches the level that is running. The time must still
        // go to the daily challenge, and the main game must stay at 0.
        GameManager.Instance.CurrentGameType = GameType.MainGame;
        timer.RecordLevelSessionTime();
        Assert.Equal((10, 0), (MathF.Round(Played), SaveManager.GetCurrentLevelPlayTime(GameType.MainGame)));

        EventManager.Instance.Notify(new LevelCompletedEvent(GameType.DailyChallenge));
        Pass(100);
        timer.RecordLevelSessionTime();
        Assert.Equal(10, Played, 0.1f);

        // A level that isn't continued starts again from 0 and gets a new start time.
        StartLevel(isContinued: false);
        Assert.Equal(0, Played);
        Assert.Equal(VexDateTime.Now, SaveManager.GetLevelStartTime(GameType.DailyChallenge), TimeSpan.FromSeconds(1));
    }

    private static float Played => SaveManager.GetCurrentLevelPlayTime(GameType.DailyChallenge);

    /// <summary>
    /// Caches the old zone before it changes the variable, as in a game that is already running, so
    /// the action sees the new zone only once the cache is cleared. The variable and the cache are
    /// restored even if the action fails, because both belong to the whole process.
    /// </summary>
    private static void InZone(string zone, Action act)
    {
        TimeZoneInfo.ClearCachedData();
        _ = TimeZoneInfo.Local;
        var before = Environment.GetEnvironmentVariable("TZ");
        try
        {
            Environment.SetEnvironmentVariable("TZ", zone);
            act();
        }
        finally
        {
            Environment.SetEnvironmentVariable("TZ", before);
            TimeZoneInfo.ClearCachedData();
        }
    }

    private void AssertIsServerTime(DateTime time) => Assert.Equal(Time.UtcNow + Ahead, time, TimeSpan.FromSeconds(5));

    private static void StartLevel(bool isContinued) =>
        EventManager.Instance.Notify(new LevelStartedEvent(1, 0, 0, [], isContinued, "basic", GameType.DailyChallenge));

    private void Initialize()
    {
        timer.Initialize();
        Live();
        Assert.True(timer.Initialized);
    }

    /// <summary>Runs the game and the local backend for a few frames.</summary>
    private void Live()
    {
        // Each round lets the backend finish its answers before the game handles them. Several
        // rounds are needed when an answer leads to another request.
        for (var frame = 0; frame < 5; frame++)
        {
            backend.Platform.WaitUntilIdle();
            Run();
        }
    }

    /// <summary>Advances the clock in one step, as if the game had been idle.</summary>
    private void Pass(double seconds)
    {
        // The first run completes what is due at the old time; the second shows the game the whole
        // jump at once.
        Run();
        Time.Advance(seconds);
        Run();
    }
}
