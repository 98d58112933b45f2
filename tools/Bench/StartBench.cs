using System.Diagnostics;
using System.Globalization;
using Lexora.Scenes;

namespace Lexora.Bench;

/// <summary>How soon the game shows its first picture, and what it costs while nobody touches it.</summary>
internal static class StartBench
{
    public const string Argument = "start";

    private const float Settling = 12;
    private const float Resting = 5;

    /// <summary>Starts the game in a process of its own, without a screen where there is none.</summary>
    public static void Run()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, Argument) { RedirectStandardOutput = true };
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") == null)
        {
            start.Environment["SDL_VIDEODRIVER"] = "offscreen";
        }

        using var game = Process.Start(start)!;
        Console.Write(game.StandardOutput.ReadToEnd());
    }

    /// <summary>Is that process.</summary>
    public static void Play()
    {
        Log.ToConsole = false;
        Files.DataFolder = Directory.CreateTempSubdirectory("lexora").FullName;
        using (var window = new Window("Lexora"))
        using (var stage = new Stage())
        {
            stage.Open(BootScene.Build());
            var measure = new SceneObject("Measure") { new Measure(window) };
            measure.StaysAcrossScenes = true;
            stage.Root.Add(measure);
            window.Run(stage);
        }

        Directory.Delete(Files.DataFolder, recursive: true);
    }

    private sealed class Measure(Window window) : Component
    {
        protected override void OnStarted() => Take().Forget();

        private async Task Take()
        {
            var process = Process.GetCurrentProcess();
            await Frame.End();
            Write($"first picture after {(DateTime.Now - process.StartTime).TotalSeconds:0.00} s");

            await Frame.Delay(Settling, Time.Real);
            var (used, since) = (process.TotalProcessorTime, Clock.Real);
            await Frame.Delay(Resting, Time.Real);
            process.Refresh();
            var share = (process.TotalProcessorTime - used).TotalSeconds / (Clock.Real - since);
            Write($"at rest on a level: {100 * share:0.0} % of a core, {process.WorkingSet64 / 1e6:0} MB");
            window.Close();
        }

        private static void Write(FormattableString line) => Console.WriteLine("start: " + line.ToString(CultureInfo.InvariantCulture));
    }
}
