using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>
/// How soon the game that others get is there: where ./check has found a compiler for it, a native program. Nothing can
/// be added to that, so it is watched from outside, by what it writes into its log.
/// </summary>
internal static class PublishedBench
{
    private const string Picture = "[Window] The first picture is shown";
    private const string Level = "[LevelManager] Level 1 initialization complete";
    private const int Starts = 5;
    private const int KnownLevel = 30;

    private static readonly TimeSpan Settling = TimeSpan.FromSeconds(5);

    public static void Run()
    {
        Log.Enabled = false;
        var here = AppContext.BaseDirectory;
        var program = Path.Combine(
            here[..here.IndexOf(Path.Combine("tools", "Bench"), StringComparison.Ordinal)],
            "artifacts",
            "published",
            "game",
            "Lexora"
        );
        if (!File.Exists(program))
        {
            Console.WriteLine("The published game isn't measured: ./check makes it, on Linux.");
            return;
        }

        var first = Start(program, isKnown: false, Level);
        var known = Start(program, isKnown: true, $"screen_name: {TransitionScreenType.Lobby.ToAnalyticsString()}");
        Benchmark.Print("the published game's first picture", first.Picture, "s", 0.17);
        Benchmark.Print("the published game's first level, for a new player", first.Sign, "s", 0.6);
        Benchmark.Print("the published game's lobby, for who knows it", known.Sign, "s", 0.45);
        Benchmark.Print("the published game's memory at the first level", first.Memory, "MB", 110);
    }

    /// <summary>The middle one of some starts, figure by figure.</summary>
    private static (double Picture, double Sign, double Memory) Start(string program, bool isKnown, string sign)
    {
        var starts = Enumerable.Range(0, Starts).Select(_ => StartOnce(program, isKnown, sign)).ToList();
        return (
            Middle(static start => start.Picture),
            Middle(static start => start.Sign),
            Middle(static start => start.Memory)
        );

        double Middle(Func<(double Picture, double Sign, double Memory), double> figure) =>
            starts.Select(figure).Order().ElementAt(Starts / 2);
    }

    private static (double Picture, double Sign, double Memory) StartOnce(string program, bool isKnown, string sign)
    {
        using var files = new TestFiles();
        Files.DataFolder = Path.Combine(files.Folder, "Lexora");
        files.ReloadValues();
        Prepare(isKnown);
        using var screen = Environment.GetEnvironmentVariable("DISPLAY") == null ? new VirtualScreen() : null;
        var start = new ProcessStartInfo(program, "--log") { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = screen?.Name ?? Environment.GetEnvironmentVariable("DISPLAY");
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        start.Environment["XDG_DATA_HOME"] = files.Folder;
        start.Environment.TryAdd("XDG_RUNTIME_DIR", files.Folder);
        start.Environment[$"LEXORA_{nameof(ConsentSettings)}"] = TestGame.NoConsentRequired;

        // The network has its adverts and the backend its delays, as for every player.
        start.Environment.Remove($"LEXORA_{nameof(MediationSettings)}");
        start.Environment.Remove($"LEXORA_{nameof(LocalBackendSettings)}");
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(start)!;
        var picture = WaitFor(Picture);
        var shown = WaitFor(sign);

        // Nobody may keep it waiting for a reader.
        _ = game.StandardOutput.BaseStream.CopyToAsync(Stream.Null);
        Thread.Sleep(Settling);
        game.Refresh();
        var memory = game.WorkingSet64 / 1e6;
        game.Kill();
        game.WaitForExit();
        return (picture, shown, memory);

        double WaitFor(string text)
        {
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (line.Contains(text))
                {
                    return watch.Elapsed.TotalSeconds;
                }
            }

            throw new InvalidOperationException($"{program} ends without saying: {text}");
        }
    }

    private static void Prepare(bool isKnown)
    {
        Locally.SaveDeviceLanguageCode(Locally.DefaultLanguage);
        if (isKnown)
        {
            using var player = new TestGame();
            SaveManager.CurrentLevel = KnownLevel;
            player.Wait(2);
        }

        OneSignalService.PermissionRequestCount = 1;
        KeyValueStore.Current.Flush();
    }
}
