using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Timing;

/// <summary>The backend's clock and the player's hours, with clocks turned by hand.</summary>
public sealed class TimerServiceTests : SaveTest
{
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
        NetworkManager.Initialize();
        Assert.NotNull(client.SDK);
        Start();
    }

    [Fact]
    public void Only_the_makers_can_turn_the_games_clock()
    {
        Assert.Equal(Time.UtcNow, VexDateTime.Now);
        Initialize();
        AssertIsServerTime(VexDateTime.Now);

        Time.UtcNow += TimeSpan.FromDays(100);
        AssertIsServerTime(VexDateTime.Now.AddDays(100));
        Time.Advance(60);
        AssertIsServerTime(VexDateTime.Now.AddDays(100));
        ServicesController.Instance.IsTestUser = true;
        Assert.Equal(Time.UtcNow, VexDateTime.Now.ToUniversalTime());
    }

    [Theory]
    [InlineData(-60 * 365)]
    [InlineData(7900 * 365)]
    public void A_backend_in_an_impossible_year_is_not_believed(int daysAhead)
    {
        backend.Platform.Options = backend.Platform.Options with { TimeOffset = TimeSpan.FromDays(daysAhead) };
        Initialize();
        Assert.Equal(Time.UtcNow, VexDateTime.UtcNow, TimeSpan.FromSeconds(1));
    }

    [Fact]
    public void Days_that_a_developer_turns_count_for_every_clock_but_not_as_played()
    {
        Initialize();
        timer.RecordSessionTime();
        var (device, server, played) = (Clock.UtcNow, VexDateTime.Now, Save.Playtime);
        CalendarOffset.Days = 40;
        Assert.Equal(device.AddDays(40), Clock.UtcNow);
        Assert.Equal(server.AddDays(40), VexDateTime.Now);
        timer.RecordSessionTime();
        Assert.Equal(played, Save.Playtime);

        CalendarOffset.Days = 0;
        Assert.Equal((device, server), (Clock.UtcNow, VexDateTime.Now));
    }

    [Theory]
    [InlineData(new[] { 1.7, 1.7, 1.7 }, 5)]
    [InlineData(new[] { 0.9 }, 0)]
    [InlineData(new[] { 2, 90_000, 3.0 }, 5)]
    public void Whole_seconds_are_saved_and_the_rest_is_carried(double[] stretches, long playtime)
    {
        Initialize();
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
    public void Nobody_plays_while_the_game_is_hidden_or_the_machine_sleeps()
    {
        // Windows tell that they are shown also when only their size has changed.
        Initialize();
        Pass(5);
        Stage.NotifyPause(false);
        Pass(5);
        Stage.NotifyPause(true);
        Pass(100);
        Stage.NotifyPause(false);
        Pass(10);
        Assert.InRange(Save.Playtime, 9, 11);

        // The machine's own clock lost an hour in its sleep; the backend's did not.
        Stage.NotifyPause(true);
        Pass(100);
        backend.Platform.Options = backend.Platform.Options with { TimeOffset = Ahead + TimeSpan.FromHours(9) };
        Time.Advance(8 * 60 * 60);
        Live();
        Stage.NotifyPause(false);
        Pass(10);
        timer.RecordSessionTime();
        Assert.InRange(Save.Playtime, 29, 31);
        AssertIsServerTime(VexDateTime.Now.AddHours(-9));
    }

    /// <param name="behind">Hours by which the clock is behind, without a sign of it, while the player buys a week.</param>
    [Theory]
    [InlineData(62)]
    [InlineData(1)]
    [InlineData(60 * 24)]
    public void A_clock_that_is_set_right_while_the_game_is_open_takes_no_paid_day(int behind)
    {
        Initialize();
        Save.AddNoAds(TimeSpan.FromDays(7), NoAdsType.Purchased);
        SetAhead(behind);
        Assert.Equal((7 * 24) - 8, NoAdsManager.SavedTimeLeft.TotalHours, 0.1);

        // Setting it on and on brings no days without end.
        SetAhead(behind + (7 * 24));
        Assert.Equal(0, NoAdsManager.SavedTimeLeft.TotalHours);

        void SetAhead(int hours)
        {
            backend.Platform.Options = backend.Platform.Options with { TimeOffset = Ahead + TimeSpan.FromHours(hours) };
            Time.Advance(8 * 60 * 60);
            Live();
            Save.RefreshNoAds();
        }
    }

    [Theory]
    [InlineData("Europe/Berlin", "2026-03-28 23:30", 22.5)]
    [InlineData("Europe/Berlin", "2026-10-24 22:30", 24.5)]
    [InlineData("America/Havana", "2026-03-07 17:00", 12)]
    [InlineData("America/Havana", "2026-11-01 03:00", 1)]
    [InlineData("Asia/Kolkata", "2026-03-07 18:00", 0.5)]
    public void A_day_ends_at_the_players_midnight_also_when_the_clocks_change(string zone, string utc, double hours)
    {
        ServicesController.Instance.IsTestUser = true;
        Time.UtcNow = DateTime.Parse(
            utc,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal
        );
        InZone(zone, () =>
        {
            TimeZoneInfo.ClearCachedData();
            Assert.Equal(hours, DailyGoalsTimerService.Remaining.TotalHours, 0.001);
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_travelled_finds_the_time_of_the_place(bool slept) => InZone("Asia/Tokyo", () =>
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

            Frame.WaitForWorkers();
            Assert.Equal(9, (VexDateTime.LocalNow - Time.UtcNow).TotalHours, 0.001);
        });

    [Fact]
    public void A_levels_clock_stops_in_the_lobby_and_goes_on_with_the_level()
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
        GameManager.Instance.CurrentGameType = GameType.MainGame;
        timer.RecordLevelSessionTime();
        Assert.Equal((10, 0), (MathF.Round(Played), SaveManager.GetCurrentLevelPlayTime(GameType.MainGame)));

        EventManager.Instance.Notify(new LevelCompletedEvent(GameType.DailyChallenge));
        Pass(100);
        timer.RecordLevelSessionTime();
        Assert.Equal(10, Played, 0.1f);

        StartLevel(isContinued: false);
        Assert.Equal(0, Played);
        Assert.Equal(VexDateTime.Now, SaveManager.GetLevelStartTime(GameType.DailyChallenge), TimeSpan.FromSeconds(1));
    }

    private static float Played => SaveManager.GetCurrentLevelPlayTime(GameType.DailyChallenge);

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

    /// <summary>Lets the game and its backend go on together.</summary>
    private void Live()
    {
        for (var frame = 0; frame < 5; frame++)
        {
            backend.Platform.WaitUntilIdle();
            Run();
        }
    }

    /// <summary>A resting game wakes up at the end.</summary>
    private void Pass(double seconds)
    {
        Run();
        Time.Advance(seconds);
        Run();
    }
}
