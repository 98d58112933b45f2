/*
 * Plays one random life per seed and compares the player's hints with an independent record of
 * what was earned. Prepare fixes the rewards, Travel and StartGame set the zone and the clock, and
 * Act picks the actions. Meanwhile, a callback before each frame and the LevelCompletedEvent
 * record play time and wins per local day. CheckRewards compares this record with the days that
 * the game has paid. Prepare has to run before StartGame, and Note belongs at the start of an
 * action because it also renews the frame limit.
 */
using Lexora.Game.Tests.Analytics;

namespace Lexora.Game.Tests.Rewards;

/// <summary>
/// Simulates players who play, pause, change the time zone and kill the game around midnight. Daily, monthly and return
/// rewards have different sizes, so that the total number of hints shows which ones were granted. LEXORA_TEST_LIVES
/// sets the number of simulated players, LEXORA_TEST_SEED the first random seed.
/// </summary>
public sealed class DailyRewardSimulationTests : IDisposable, IEventObserver<LevelCompletedEvent>
{
    /// <summary>
    /// The sizes are far enough apart to read the total like digits: 2 return gifts, 1 month and 12
    /// days add 201,012,000 hints.
    /// </summary>
    private const int Day = 1_000;
    private const int Month = 1_000_000;
    private const int Return = 100_000_000;
    private const int Actions = 40;
    private const int MaxFrames = 20_000;

    /// <summary>Tolerance in seconds when comparing measured play time with the goal.</summary>
    private const double Tolerance = 8;

    private static readonly string[] Zones =
    [
        "Europe/Berlin",
        "America/Havana",
        "Asia/Kolkata",
        "Pacific/Auckland",
        "America/Los_Angeles",
    ];

    /// <summary>Dates before the end of a month or year, or before a change to or from daylight saving time.</summary>
    private static readonly string[] StartDates =
    [
        "2026-01-29",
        "2026-02-26",
        "2026-03-06",
        "2026-03-27",
        "2026-10-23",
        "2026-10-30",
        "2026-12-29",
        "2028-02-27",
    ];

    private readonly TestFiles files = new();
    private readonly string? zoneBefore = Environment.GetEnvironmentVariable("TZ");
    private readonly Queue<string> actions = new();
    /// <summary>
    /// Won levels per local date, with a lower and an upper bound for the play time in seconds. Two
    /// bounds are needed because a long period around midnight can't be assigned to one day.
    /// </summary>
    private readonly Dictionary<DateTime, (int Levels, double Least, double Most)> played = [];
    /// <summary>
    /// Days whose number of wins is unclear because a level was won right at midnight. CheckRewards
    /// skips them.
    /// </summary>
    private readonly HashSet<DateTime> uncertainDays = [];
    private readonly HashSet<DateTime> challenges = [];
    private TestGame game = null!;
    private TimeZoneInfo zone = TimeZoneInfo.Utc;
    /// <summary>
    /// Latest local date seen so far. Unlike Now, it doesn't go back when the player travels west.
    /// </summary>
    private DateTime today;
    /// <summary>
    /// Value of today before its last change, which can be many days earlier after a long break.
    /// </summary>
    private DateTime dayBefore;
    private double lastSeen;
    private int returns;

    /// <summary>Frames left until the current action times out.</summary>
    private int remainingFrames = MaxFrames;

    /// <summary>
    /// Seeds count up from the first one: a first seed of 7 and 50 players give 7 to 56. The random
    /// choices in this class all derive from the seed, so a failing player can be simulated again.
    /// </summary>
    public static TheoryData<int> Lives => [.. Enumerable.Range(TestRandom.GetSeed(1), Number("LEXORA_TEST_LIVES", 2))];

    private static DailyChallengeManager Days => DailyChallengeManager.Instance;

    private DateTime Now => TimeZoneInfo.ConvertTimeFromUtc(game.Screen.Time.UtcNow, zone);

    [Theory]
    [MemberData(nameof(Lives))]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException")]
    public void Simulated_players_receive_each_daily_and_monthly_reward_exactly_once(int seed)
    {
        var random = new Random(seed);
        // The settings must exist before the game boots, and Travel must set the zone before
        // StartGame converts 18:00 local time to UTC.
        Prepare();
        Travel(Zones[random.Next(Zones.Length)]);
        StartGame(DateTime.Parse($"{StartDates[random.Next(StartDates.Length)]} 18:00", CultureInfo.InvariantCulture));
        try
        {
            game.Open(3);
            // Marks the earlier days of the month as won, so that a few more challenges complete
            // it. A start on 2026-01-29 marks the 1st to the 28th and leaves three days. The dates
            // also go into the record from which CheckRewards counts full months.
            for (var day = 1; day < Now.Day; day++)
            {
                SaveManager.DailyChallenges!.MarkCompleted(Now.Year, Now.Month, day);
                challenges.Add(new(Now.Year, Now.Month, day));
            }

            Days.SyncToCloud();

            var hints = SaveManager.Hints;
            for (var action = 0; action < Actions; action++)
            {
                Act(random);
            }

            // Let two more days pass, because pending rewards are delivered on the following days.
            for (var day = 0; day < 2; day++)
            {
                Sleep(24 * 60 * 60);
                GoHome();
            }

            CheckRewards(hints);
        }
        catch (Exception exception)
        {
            Assert.Fail($"{exception.Message}\nAfter:\n{string.Join('\n', actions)}\n{exception}");
        }
    }

    void IEventObserver<LevelCompletedEvent>.OnNotify(LevelCompletedEvent completed)
    {
        // Comes first, so that the play time before the win is recorded and today is up to date
        // when the win is added.
        MeasurePlayTime();
        // A day has 86,400 seconds. At 23:59:59.95 the distance to midnight is 0.05 s, and the
        // game may count the win on either side of it, so the adjacent days are excluded as well.
        if (Math.Min(Now.TimeOfDay.TotalSeconds, 86_400 - Now.TimeOfDay.TotalSeconds) < 0.1)
        {
            uncertainDays.UnionWith([today, today.AddDays(1), today.AddDays(-1)]);
        }

        Add(today, 1, 0, 0);
    }

    public void Dispose()
    {
        game?.Dispose();
        LevelServer.Close();
        // The zone is restored before the cache is cleared, because .NET would otherwise keep the
        // cached local zone. If TZ was not set before, null removes it again.
        Environment.SetEnvironmentVariable("TZ", zoneBefore);
        TimeZoneInfo.ClearCachedData();
        files.Dispose();
    }

    private static int Number(string name, int otherwise) =>
        int.Parse(Environment.GetEnvironmentVariable(name) ?? $"{otherwise}");

    /// <summary>
    /// Used for both the settings and the check, so that they can't diverge. Day 5 needs 3 levels;
    /// day 6 needs 1 level, 4 categories and 60 s.
    /// </summary>
    private static (int Levels, int Categories, int Seconds) GoalsOf(int day) =>
        (1 + (day % 3), day % 2 == 0 ? 4 : 0, day % 3 == 0 ? 60 : 0);

    private void Prepare()
    {
        // CheckRewards knows only hints for days, months and returns, so the tutorial hints and
        // other gifts are set to 0. Any further source of hints would make its sum wrong.
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 1, "dailyChallenges": 1, "welcomeBackOffer": 1, "progressBarGift": 0, "giftLevelMilestone": 0, "coinEconomy": 0, "colorLevels": 0, "thematicEvent": 0, "bonusLevel": 0, "holidayOffer": 0, "tutorialCompleteHintsReward": 0 }"""
        );
        files.OverrideSettings(typeof(DailyChallengeSettings), $$"""{ "rewardedAds": 0, "hintsPrize": {{Month}} }""");
        files.OverrideSettings(
            typeof(WelcomeBackCollection),
            $$"""{ "welcomeBackDays": [{{string.Join(", ", Enumerable.Range(1, 3).Select(static day => $$"""{ "day": {{day}}, "rewards": [{ "type": "Hints", "amount": {{Return}} }] }"""))}}] }"""
        );
        files.OverrideSettings(
            typeof(DailyGoalsCollection),
            $$"""{ "items": [{{string.Join(", ", Enumerable.Range(1, 10).Select(static day =>
        {
            var (levels, categories, seconds) = GoalsOf(day);
            return $$"""{ "segmentId": "1", "day": {{day}}, "levels": {{levels}}, "categories": {{categories}}, "timeSeconds": {{seconds}}, "parsedRewards": { "hintReward": {{Day}} } }""";
        }))}}] }"""
        );
        // CheckRewards counts two categories per won level. A level with another number of
        // categories would need a different factor there.
        LevelServer.Open(AnalyticsPlaythroughTests.SmallLevel);
    }

    /// <summary>Starts the game at a local time.</summary>
    private void StartGame(DateTime time)
    {
        game = new(BootScene.Build(), TimeZoneInfo.ConvertTimeToUtc(time, zone));
        EventManager.Instance.Subscribe(this);
        Numbers.DesignEventEnricher += (name, _) => returns += name == "return_gift_reward_collected" ? 1 : 0;
        var defaultValue = game.Screen.BeforeFrame;
        // Runs the existing callback first. Measuring before each frame keeps the pieces of play
        // time short enough to assign them to a day.
        game.Screen.BeforeFrame = () =>
        {
            defaultValue?.Invoke();
            MeasurePlayTime();
            Assert.True(remainingFrames-- > 0, $"Timeout, visible texts: {string.Join(" | ", game.Texts)}");
        };
        game.GoToBoard();
        lastSeen = Clock.Game;
        Days.IsSplashShown = Days.IsFtueCompleted = true;
    }

    /// <summary>
    /// Measures the play time since the previous call, and adds it to the total of the current day. If the date was set
    /// back, it is added to the latest day instead.
    /// </summary>
    private void MeasurePlayTime()
    {
        // Counts time only in an active, unfinished level. If Clock.Game is lower than at the
        // previous call, Max turns the negative difference into 0.
        var seconds = GameManager.Instance is { IsGameActive: true, IsCompleted: false }
            ? Math.Max(0, Clock.Game - lastSeen)
            : 0;
        lastSeen = Clock.Game;
        if (Now.Date > today)
        {
            dayBefore = today;
            today = Now.Date;
        }

        // A long period may include midnight, so its play time could belong to either day. In this case, add it to the
        // maximum of both days and to neither minimum.
        var isSure = seconds < 1;
        // A frame of 0.02 s raises both bounds of today. A jump of 20 s raises only the upper
        // bounds of today and of the day before.
        Add(today, 0, isSure ? seconds : 0, seconds);
        Add(dayBefore, 0, 0, isSure ? 0 : seconds);
    }

    private void Add(DateTime day, int levels, double min, double max)
    {
        var known = played.GetValueOrDefault(day);
        played[day] = (known.Levels + levels, known.Least + min, known.Most + max);
    }

    private void Act(Random random)
    {
        // Out of 12 numbers, travel, pause and kill get one each, midnight three, a challenge two
        // and a level four.
        switch (random.Next(12))
        {
            case 0:
                var zone = Zones[random.Next(Zones.Length)];
                Note($"to {zone}");
                Travel(zone);
                break;
            case 1:
                Note("pause for hours");
                Sleep(random.Next(30) * 60 * 60);
                break;
            case 2:
                Note("killed");
                // Calculated while the game still exists. One in six breaks lasts 16 days, longer
                // than the 15 after which GiftsTests expects welcome back gifts; the others last 0
                // to 19 hours.
                var later = game.Screen.Time.UtcNow.AddHours(random.Next(6) == 0 ? 24 * 16 : random.Next(20));
                game.Wait(1);
                files.Kill(game);
                // The prefix is required, because the plain name means the local variable of case
                // 0, whose scope is the whole switch.
                StartGame(TimeZoneInfo.ConvertTimeFromUtc(later, this.zone));
                break;
            case < 6:
                GoToMidnight((Now.Date.AddDays(1) - Now).TotalSeconds - (random.NextDouble() * 8), random.Next(2) == 0);
                break;
            case < 8:
                PlayChallenge(random);
                break;
            default:
                PlayLevel(random);
                break;
        }
    }

    private void GoToMidnight(double seconds, bool isAwake)
    {
        // An awake player gets a frame every 50 s, a sleeping one a single jump. From 18:00 to 5 s
        // before midnight are 21,595 s: 431 steps and a final jump of 45 s.
        const int Step = 50;
        Note($"shortly before midnight, {(isAwake ? "awake" : "asleep")}");
        for (; isAwake && seconds > Step; seconds -= Step)
        {
            game.Screen.Time.Advance(Step);
            game.Wait();
        }

        Sleep(seconds);
    }

    private void PlayLevel(Random random)
    {
        Note("a level");
        game.GoToBoard();
        game.Wait(random.NextDouble() * 20);
        var level = TestGame.Level;
        game.Solve();
        game.WaitFor(() => TestGame.Level > level, "the win");
        if (random.Next(3) == 0)
        {
            game.Wait(random.NextDouble() * 3);
            GoHome();
        }
    }

    /// <summary>Plays the daily challenge of one of the last days, unless it was already won.</summary>
    private void PlayChallenge(Random random)
    {
        GoHome();
        var date = Now.Date.AddDays(-random.Next(6));
        if (DailyChallengeManager.IsDateCompleted(date.Year, date.Month, date.Day))
        {
            return;
        }

        Note($"the challenge of {date:d}");
        Assert.True(Days.TryPlayNewChallenge(DailyChallengeManager.GetDateKey(date), true, out _, out _));
        game.WaitFor(
            static () =>
                GameMode.Current is DailyChallengeMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the day's level"
        );
        game.Wait(random.NextDouble() * 20);
        game.Solve();
        game.WaitFor(
            () => DailyChallengeManager.IsDateCompleted(date.Year, date.Month, date.Day),
            "the day to be completed"
        );
        challenges.Add(date);
        GoHome();
    }

    private void GoHome()
    {
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
    }

    private void Sleep(double seconds)
    {
        game.Screen.Time.Advance(seconds);
        game.Wait(0.1);
    }

    private void Travel(string name)
    {
        Environment.SetEnvironmentVariable("TZ", name);
        zone = TimeZoneInfo.FindSystemTimeZoneById(name);
        // Before the first start, clearing the cache is enough. Later, the running game gets the
        // new zone through a loss and return of focus, as if the player had left the app to
        // travel.
        if (game == null)
        {
            TimeZoneInfo.ClearCachedData();
            return;
        }

        game.Screen.Stage.NotifyFocus(false);
        game.Wait();
        game.Screen.Stage.NotifyFocus(true);
        game.Wait(0.1);
    }

    private void CheckRewards(int firstHints)
    {
        var paid = SaveManager.DailyGoalsPaidDays;
        Assert.Distinct(paid);
        // Leaves out today and yesterday, because their rewards may still be pending.
        foreach (
            var (day, (levels, min, max)) in played.Where(day =>
                day.Key < today.AddDays(-1) && !uncertainDays.Contains(day.Key)
            )
        )
        {
            var key = DailyGoalsTimerService.ComputeDayKey(day);
            var goals = GoalsOf(DailyGoalsTimerService.CalculateDayIndex(key));
            // Day 6 asks for 1 level and 4 categories, so it takes 2 wins.
            var isWon = levels >= goals.Levels && 2 * levels >= goals.Categories;
            // The two checks leave a range undecided. With a goal of 60 s, a won day must be paid
            // from 68 s of certain play time, and must not be paid below 52 s of possible play
            // time. Without a time goal, a missing payment is reported from 8 s.
            Assert.False(
                isWon && min >= goals.Seconds + Tolerance && !paid.Contains(key),
                $"{day:d}: {levels} levels in {min:0} s were never paid for {goals}"
            );
            Assert.False(
                paid.Contains(key) && (!isWon || max < goals.Seconds - Tolerance),
                $"{day:d}: {levels} levels in {max:0} s were paid for {goals}"
            );
        }

        var months = challenges
            .GroupBy(static day => (day.Year, day.Month))
            .Count(static month => month.Count() == DateTime.DaysInMonth(month.Key.Year, month.Key.Month));
        Note($"{paid.Count} days, {months} months, {returns} returns");
        Assert.Equal(firstHints + (paid.Count * Day) + (months * Month) + (returns * Return), SaveManager.Hints);
        Assert.DoesNotContain(game.Errors, static error => !error.StartsWith("[SkyloomRemoteConfigs]"));
    }

    private void Note(string what)
    {
        remainingFrames = MaxFrames;
        actions.Enqueue(
            $"{Now:yyyy-MM-dd HH:mm:ss} {zone.Id} level {TestGame.Level}, goals {string.Join(' ', SaveManager.DailyGoalsPerTaskProgress)}, played {played.GetValueOrDefault(today)}: {what}"
        );
    }
}
