/*
 * Starts the published game as a separate process several times, and times it by waiting for known
 * lines in its output. Run finds the program and measures a new and a returning player, Start
 * takes medians, and StartOnce does one start with a fresh data folder. Prepare fills that folder
 * from this process beforehand, so the two processes share state only through files and
 * environment variables.
 */
using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>
/// Measures the start and the memory of the published game by reading its log, because a native program can't load the
/// code of the other benchmarks.
/// </summary>
internal static class PublishedBench
{
    /// <summary>
    /// These texts have to match the game's log. A part of a line is enough, but a changed message
    /// makes the benchmark throw once the game's output ends.
    /// </summary>
    private const string FirstPictureLine = "[Window] The first picture is shown";
    private const string FirstLevelLine = "[LevelManager] Level 1 initialization complete";
    private const int Starts = 5;
    private const int ReturningLevel = 30;

    private static readonly TimeSpan MemoryDelay = TimeSpan.FromSeconds(5);

    public static void Run()
    {
        Log.Enabled = false;
        var folder = AppContext.BaseDirectory;
        // Goes up to the folder that contains tools/Bench: from /src/tools/Bench/bin it gets
        // /src/artifacts/published/game/Lexora. The benchmark therefore has to run from below
        // tools/Bench.
        var program = Path.Combine(
            folder[..folder.IndexOf(Path.Combine("tools", "Bench"), StringComparison.Ordinal)],
            "artifacts",
            "published",
            "game",
            "Lexora"
        );
        if (!File.Exists(program))
        {
            Console.WriteLine("The published game isn't measured. Run ./check on Linux first, which publishes it.");
            return;
        }

        var first = Start(program, isReturning: false, FirstLevelLine);
        var returning = Start(
            program,
            isReturning: true,
            $"screen_name: {TransitionScreenType.Lobby.ToAnalyticsString()}"
        );
        Benchmark.Print("published game, first picture", first.Picture, "s", 0.17);
        Benchmark.Print("published game, first level of a new player", first.Ready, "s", 0.6);
        Benchmark.Print("published game, lobby of a returning player", returning.Ready, "s", 0.45);
        Benchmark.Print("published game, memory at the first level", first.Memory, "MB", 110);
    }

    /// <summary>Returns the median of each value over several starts.</summary>
    private static (double Picture, double Ready, double Memory) Start(
        string program,
        bool isReturning,
        string readyLine
    )
    {
        // ToList matters here: without it, each of the three medians would start the game five
        // more times.
        var starts = Enumerable.Range(0, Starts).Select(_ => StartOnce(program, isReturning, readyLine)).ToList();
        return (
            Median(static start => start.Picture),
            Median(static start => start.Ready),
            Median(static start => start.Memory)
        );

        // Takes index 2 of the five sorted values. Each value is sorted on its own, so the three
        // medians can come from different starts.
        double Median(Func<(double Picture, double Ready, double Memory), double> value) =>
            starts.Select(value).Order().ElementAt(Starts / 2);
    }

    private static (double Picture, double Ready, double Memory) StartOnce(
        string program,
        bool isReturning,
        string readyLine
    )
    {
        using var files = new TestFiles();
        // This is the folder that the game finds through XDG_DATA_HOME below. The values are
        // reloaded after the change, so that Prepare works on the new folder.
        Files.DataFolder = Path.Combine(files.Folder, "Lexora");
        files.ReloadValues();
        Prepare(isReturning);
        // A virtual screen is created only if there is no display. It is disposed after the game,
        // which needs it until it is killed.
        using var screen = Environment.GetEnvironmentVariable("DISPLAY") == null ? new VirtualScreen() : null;
        var start = new ProcessStartInfo(program, "--log") { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = screen?.Name ?? Environment.GetEnvironmentVariable("DISPLAY");
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        start.Environment["XDG_DATA_HOME"] = files.Folder;
        start.Environment.TryAdd("XDG_RUNTIME_DIR", files.Folder);
        start.Environment[$"LEXORA_{nameof(ConsentSettings)}"] = TestGame.NoConsentRequired;

        // Use the shipped settings of the ad network and the backend, with ads and delays, as for players.
        start.Environment.Remove($"LEXORA_{nameof(MediationSettings)}");
        start.Environment.Remove($"LEXORA_{nameof(LocalBackendSettings)}");
        // Started just before the process, so the times include its creation and loading.
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(start)!;
        // Both calls read the same stream forwards, so the line of the first picture has to come
        // before the ready line. A ready line that came earlier would be skipped.
        var picture = WaitFor(FirstPictureLine);
        var ready = WaitFor(readyLine);

        // Keep reading the log, because the game would block when the pipe is full.
        _ = game.StandardOutput.BaseStream.CopyToAsync(Stream.Null);
        Thread.Sleep(MemoryDelay);
        // Process keeps the values that it has read, so without this the memory could be an older
        // one.
        game.Refresh();
        var memory = game.WorkingSet64 / 1e6;
        game.Kill();
        game.WaitForExit();
        return (picture, ready, memory);

        // Returns the seconds from the start until the line was read. ReadLine blocks while the
        // game is silent, and gives null only when the output ends.
        double WaitFor(string text)
        {
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (line.Contains(text))
                {
                    return watch.Elapsed.TotalSeconds;
                }
            }

            throw new InvalidOperationException($"{program} has ended without this line in its log: {text}");
        }
    }

    /// <summary>
    /// Has to run before the game starts, and after the data folder is set, because it writes the
    /// state that the game will load.
    /// </summary>
    private static void Prepare(bool isReturning)
    {
        Locally.SaveDeviceLanguageCode(Locally.DefaultLanguage);
        if (isReturning)
        {
            // A game in this process stores the progress of a returning player. It is disposed at
            // the end of this block, before the values are flushed.
            using var player = new TestGame();
            SaveManager.CurrentLevel = ReturningLevel;
            player.Wait(2);
        }

        OneSignalService.PermissionRequestCount = 1;
        // The other process can only see what is on disk.
        KeyValueStore.Current.Flush();
    }
}
