/*
 * Plays two game sessions against a local level server, then reduces the recorded calls to stable
 * text lines and compares them with a golden file. The first session wins, runs out of moves,
 * restarts and buys moves; the second resumes from values saved before the first one closed and
 * switches the language. Settings, time zone, culture and level content are pinned to make the
 * calls repeatable. Line masks the values that still vary, and HasRandomOrder picks out the calls
 * whose position does. Dispose puts back the process-wide state.
 */
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Analytics;

/// <summary>Plays a few small levels and compares all analytics calls with the recorded ones in playthrough.txt.</summary>
public sealed partial class AnalyticsPlaythroughTests : IDisposable
{
    /// <summary>
    /// Used both as the level's energy and as the number of drags in UseAllMoves, so the two can't
    /// drift apart.
    /// </summary>
    private const int Moves = 4;

    private readonly TestFiles files = new();
    /// <summary>
    /// Field initializers run before the test body, so these hold the state from before the test
    /// changes it, ready for Dispose.
    /// </summary>
    private readonly CultureInfo culture = CultureInfo.CurrentCulture;
    private readonly string? zone = Environment.GetEnvironmentVariable("TZ");
    private readonly (INotifications, IAlarm) defaultServices = (Desktop.Notifications, Desktop.Alarm);

    private static string Values => Path.Combine(Files.DataFolder, "values.txt");

    private static string CallsFile => Path.Combine(Files.DataFolder, "analytics.jsonl");

    [Fact]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException")]
    public void Playthrough_sends_the_expected_analytics_calls_in_order()
    {
        // The thresholds are low enough for this short run: two launches, one completed level and
        // a streak of one.
        files.OverrideSettings(
            typeof(AppsflyerConfig),
            """{ "appLaunchN": [2], "levelCompleteN": [1], "winStreakN": [1] }"""
        );
        files.OverrideSettings(typeof(GameplaySettings), """{ "energySystem": 2 }""");
        // The offset is +05:30 without daylight saving. MachineTimes looks for a plus sign after
        // the local time, so a zone west of UTC would leave that time unmasked.
        SetZone("Asia/Kolkata");
        var desktop = new FakeReminderDesktop();
        Desktop.Notifications = desktop;
        Desktop.Alarm = desktop;
        KeyValueStore.Current.Set("experiment_segment", 37);

        // Simulate a system language with different digits and another calendar.
        CultureInfo.CurrentCulture = new("ar-SA");
        byte[] values;
        using (var game = Start())
        {
            game.Win();
            SaveManager.IsFirstOutOfMovesCompleted = true;
            UseAllMoves(game);
            Restart(game);
            Find<GameplayController>().OnSettingButtonClicked();
            game.WaitForPopup();
            game.Screen.Tap(TestGame.PositionOf(Find<ToggleButton>()));
            Restart(game);
            BuyMoves(game);
            // The level's own four moves are spent by now; this drag uses the ones that BuyMoves
            // added.
            game.Drag("PLUM", onto: "OAK");
            game.Rest();
            // Pending values have to be in the file before it is copied, and the copy must be
            // taken before the game is disposed.
            KeyValueStore.Current.Finish();
            values = File.ReadAllBytes(Values);
        }

        // Simulate a killed game by restoring the values from before it closed.
        File.WriteAllBytes(Values, values);
        // Replacing the file isn't enough, because the store has to read it again before the
        // second session boots.
        files.ReloadValues();
        using (var game = Start())
        {
            game.GoTo(ScreenType.MainMenu);
            Find<MainMenuManager>().OnSettingButtonClicked();
            game.WaitForPopup();
            game.Tap("Language");
            game.WaitForPopup();
            game.Tap("Deutsch");
            game.Tap("Weiter");
            game.Wait();
            game.WaitFor(static () => !PopUpsManager.IsOpen<LoadingPopup>(), "the German levels");
            game.Wait();
        }

        // Ignore calls whose order depends on the backend's response time, and properties that are sent with every
        // event.
        var calls = File.ReadLines(CallsFile)
            .Select(static line => JsonDocument.Parse(line).RootElement)
            .Where(static call =>
                call.GetProperty("call").ValueEquals("event") || call.GetProperty("call").ValueEquals("user_property")
            )
            .Where(static call =>
                call.GetProperty("name").GetString() is not ("playtime" or "locale_date" or "coins_balance")
            )
            .OrderBy(static call => HasRandomOrder(call) ? $"{call.GetProperty("name")}" : "", StringComparer.Ordinal)
            .GroupBy(static call => $"{call.GetProperty("service")}", Line)
            .OrderBy(static service => service.Key, StringComparer.Ordinal)
            .SelectMany(static service => service.Prepend($"# {service.Key}"))
            .ToList();
        // By now the calls are grouped by service under "# service" headings. The sort is stable
        // and gives ordinary calls an empty key, so they keep their recorded order and the random
        // ones follow by name: A, config_loaded, B becomes A, B, config_loaded.
        var golden = Path.Combine(AppContext.BaseDirectory, "Analytics", "playthrough.txt");
        var expected = File.ReadAllLines(golden);
        // Written before the assertion, so a failing run leaves the actual lines beside the golden
        // file for comparison.
        File.WriteAllLines(golden + ".new", calls);
        Assert.Equal(expected, calls);
    }

    /// <summary>
    /// xUnit calls this after a failed test too, so the changed zone, culture and desktop services
    /// don't leak into other tests.
    /// </summary>
    public void Dispose()
    {
        SetZone(zone);
        (Desktop.Notifications, Desktop.Alarm) = defaultServices;
        CultureInfo.CurrentCulture = culture;
        LevelServer.Close();
        files.Dispose();
    }

    /// <summary>
    /// Whether the call depends on work on other threads and can come at any time. These calls are sorted by name at
    /// the end.
    /// </summary>
    private static bool HasRandomOrder(JsonElement call) =>
        $"{call.GetProperty("name")}"
            is "config_loaded"
                or "has_new_levels_configs"
                or "bonus_level_available"
                or "app_launch_notification_permission"
        || $"{call.GetProperty("value")}".Contains("\"reason\":\"loading\"", StringComparison.Ordinal);

    /// <summary>
    /// A null name removes the variable. .NET caches the local zone, so without clearing the cache
    /// the new value could go unnoticed.
    /// </summary>
    private static void SetZone(string? name)
    {
        Environment.SetEnvironmentVariable("TZ", name);
        TimeZoneInfo.ClearCachedData();
    }

    /// <summary>
    /// Needs a running game with at least one such object on the stage; First throws otherwise.
    /// </summary>
    private static T Find<T>()
        where T : class => Stage.Current!.FindAll<T>().First();

    /// <summary>
    /// Expects an open popup, either the one shown after the last move or the settings. The label
    /// has to be tapped twice, half a second apart, before the board comes back.
    /// </summary>
    private static void Restart(TestGame game)
    {
        game.Tap("Restart");
        game.Wait(0.5);
        game.Tap("Restart");
        game.GoToBoard();
    }

    /// <summary>
    /// PLUM is a fruit and OAK a tree, so the drag never forms a group but still costs a move. It
    /// needs a board with all its moves left, and ends with the popup open.
    /// </summary>
    private static void UseAllMoves(TestGame game)
    {
        for (var move = 0; move < Moves; move++)
        {
            game.Rest();
            game.Drag("PLUM", onto: "OAK");
        }

        game.WaitForPopup();
    }

    /// <summary>Buys moves with coins when none are left, and then gets two more for an ad.</summary>
    private static void BuyMoves(TestGame game)
    {
        // Has to be set before the price is computed. The player then gets exactly that many
        // coins, and the button is found by the price as its label.
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = 1;
        var price = new ReviveController().GetCurrentReviveCost();
        SaveManager.Coins = price;
        UseAllMoves(game);
        game.Tap($"{price}");
        game.WaitFor(static () => !PopUpsManager.PopUpOpen, "the moves");
        // Pays the reward directly, without showing an ad, once the purchase has closed the popup.
        AdPlacementReward.ForPlacement(AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT)!.Pay(new() { amount = 2 });
        game.Rest();
    }

    /// <summary>
    /// The server must be open before the game boots and asks for levels. The caller disposes the
    /// returned game.
    /// </summary>
    private static TestGame Start()
    {
        LevelServer.Open(SmallLevel);
        var game = new TestGame(BootScene.Build());
        game.GoToBoard();
        return game;
    }

    /// <summary>
    /// Every number gives the same board with a different id, such as 1001 for level 1. The layout
    /// 0,3,1,4,2,5 alternates fruits (words 0 to 2) with trees (3 to 5). PLUM and OAK must stay,
    /// because the drags name them.
    /// </summary>
    internal static Level SmallLevel(int number) =>
        new()
        {
            levelId = 1000 + number,
            levelNumber = number,
            guid = "start",
            levelDifficulty = "normal",
            themeCount = 2,
            gridSize = "3x2",
            energy = Moves,
            wordsRaw = """
                [{"t":"PLUM","c":"FRUIT"},{"t":"PEAR","c":"FRUIT"},{"t":"FIG","c":"FRUIT"},
                 {"t":"OAK","c":"TREES"},{"t":"ELM","c":"TREES"},{"t":"ASH","c":"TREES"}]
                """,
            layoutsRaw = """[{"l":[0,3,1,4,2,5]}]""",
        };

    /// <summary>Formats a call without values that depend on the machine or the time.</summary>
    private static string Line(JsonElement call) =>
        MachineTimes()
            .Replace(
                $"{call.GetProperty("call")} {call.GetProperty("name")} {call.GetProperty("value").GetRawText()}",
                "…"
            );

    /// <summary>
    /// Lookarounds keep the key and replace only the value, so "time":12.5 becomes "time":… while a
    /// local timestamp keeps its date and offset. The last alternative is anchored to the line
    /// start and relies on the "call name value" format built in Line.
    /// </summary>
    [GeneratedRegex(
        """(?<="(loading_time|select_time|time|playtime|User ID)":)("[^"]*"|[\d.E-]+)|(?<="local_timestamp":"[\d-]+T)[\d:]+(?=\+)|(?<=(install|last_login)_(time|date) "|(total|free)_memory "?)[\d:T-]+|(?<=^user_property user_pseudo_id ").*(?=")"""
    )]
    private static partial Regex MachineTimes();
}
