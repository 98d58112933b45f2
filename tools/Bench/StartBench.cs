using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>How soon the game shows itself and its first level, and what it costs while nobody touches it.</summary>
internal static class StartBench
{
    public const string Argument = "start";

    private const float Settling = 12;
    private const float Resting = 5;

    /// <summary>Starts the game in a process of its own, on a virtual screen where there is none.</summary>
    public static void Run()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, Argument) { RedirectStandardOutput = true };
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        start.Environment[$"LEXORA_{nameof(ConsentSettings)}"] = PlayedGame.NobodyAsks;

        // Adverts are loaded as for every player.
        start.Environment.Remove($"LEXORA_{nameof(MediationSettings)}");
        using var screen = OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") == null ? new VirtualScreen() : null;
        if (screen != null)
        {
            start.Environment["DISPLAY"] = screen.Name;
        }

        using var game = Process.Start(start)!;
        Console.Write(game.StandardOutput.ReadToEnd());
    }

    /// <summary>Is that process.</summary>
    public static void Play()
    {
        Log.Enabled = false;
        using var files = new OwnFiles();
        Locally.SaveDeviceLanguageCode(Locally.DefaultLanguage);
        OneSignalService.PermissionRequestCount = 1;
        using var window = new Window("Lexora");
        using var stage = new Stage();
        stage.Open(BootScene.Build());
        stage.Root.Add(new SceneObject("Measure") { new Measure(window) });
        window.Run(stage);
    }

    private sealed class Measure(Window window) : Component, IEventObserver<LevelSelectedEvent>, IEventObserver<LevelLoadedEvent>
    {
        private readonly Process process = Process.GetCurrentProcess();
        private double asked;

        private double SinceStart => (DateTime.Now - process.StartTime).TotalSeconds;

        public void OnNotify(LevelSelectedEvent selected) => asked = Clock.Real;

        public void OnNotify(LevelLoadedEvent loaded) => MeasureLevel().Forget();

        protected override void OnCreated()
        {
            Object.StaysAcrossScenes = true;
            EventManager.Instance.Subscribe<LevelSelectedEvent>(this);
            EventManager.Instance.Subscribe<LevelLoadedEvent>(this);
        }

        protected override void OnStarted() => MeasureFirstPicture().Forget();

        private async Task MeasureFirstPicture()
        {
            await Frame.End();
            Figure.Print("from the start of the process to the first picture", SinceStart, "s", 0.7);
        }

        private async Task MeasureLevel()
        {
            await Frame.End();
            Figure.Print("from the start of the process to the first level", SinceStart, "s", 1);
            Figure.Print("from the request for the first level to its first picture", 1000 * (Clock.Real - asked), "ms", 150);

            await MeasureRest("with music");
            SaveManager.MusicEnabled = false;
            await MeasureRest("without music");
            process.Refresh();
            Figure.Print("memory", process.WorkingSet64 / 1e6, "MB", 200);
            window.Close();
        }

        private async Task MeasureRest(string how)
        {
            await Frame.Delay(Settling, Time.Real);
            var (used, since, frames) = (Environment.CpuUsage.TotalTime, Clock.Real, Frame.Count);
            await Frame.Delay(Resting, Time.Real);
            Figure.Print($"processor time at rest {how}", 100 * (Environment.CpuUsage.TotalTime - used).TotalSeconds / (Clock.Real - since), "%", 1);

            // The one that ends this very rest is no fault of the game.
            Figure.Print($"frames at rest {how}", Frame.Count - frames - 1, "frames", 0);
        }
    }
}
