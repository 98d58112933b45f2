using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>
/// Measures how fast the game starts for new and returning players, and the CPU time that it needs while idle.
/// </summary>
internal static class StartBench
{
    public const string Argument = "start";
    public const string Recording = "recording";

    private const float IdleDelay = 15;
    private const float IdleTime = 5;
    private const float RecordingTime = 3;

    /// <summary>The level of the returning player.</summary>
    private const int ReturningLevel = 21;

    /// <summary>
    /// Starts the game twice, as a new player and as the same player who returns. Each start has its own process. If
    /// there is no real screen, a virtual one is used.
    /// </summary>
    public static void Run()
    {
        using var screen =
            OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") == null
                ? new VirtualScreen()
                : null;

        // Record a JIT profile first, as the ./play script does, so that the measured starts can use it.
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        Start(folder, Recording);
        File.Copy(
            Path.Combine(folder, JitProfile.Name),
            Path.Combine(AppContext.BaseDirectory, JitProfile.Name),
            overwrite: true
        );
        Directory.Delete(folder, recursive: true);

        Directory.CreateDirectory(folder);
        Start(folder);
        Start(folder);
        Directory.Delete(folder, recursive: true);

        void Start(params string[] arguments)
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!, [Argument, .. arguments])
            {
                RedirectStandardOutput = true,
            };
            start.Environment["SDL_AUDIODRIVER"] = "dummy";
            start.Environment[$"LEXORA_{nameof(ConsentSettings)}"] = TestGame.NoConsentRequired;
            if (screen != null)
            {
                start.Environment["DISPLAY"] = screen.Name;
            }

            using var game = Process.Start(start)!;
            Console.Write(game.StandardOutput.ReadToEnd());
        }
    }

    /// <summary>Starts the game in the current process and measures how long that takes.</summary>
    /// <param name="isRecording">
    /// Whether to record a JIT profile instead of measuring. The game then closes soon after the first level has
    /// started.
    /// </param>
    public static void Play(string folder, bool isRecording)
    {
        Log.Enabled = false;
        Files.DataFolder = folder;
        using var profile = new JitProfile(folder, AppContext.BaseDirectory);
        Locally.SaveDeviceLanguageCode(Locally.DefaultLanguage);
        OneSignalService.PermissionRequestCount = 1;
        using (var window = new Window("Lexora"))
        {
            using var stage = new Stage();

            // Add this component before the scene, because the scene's services start immediately after the first
            // frame.
            stage.Root.Add(new SceneObject("Measure") { new Measure(window, isRecording) });
            stage.Open(FirstScene.Build());
            window.Run(stage);
        }

        KeyValueStore.Current.Finish();
    }

    private sealed class Measure(Window window, bool isRecording)
        : Component,
            IEventObserver<LevelSelectedEvent>,
            IEventObserver<LevelLoadedEvent>,
            IEventObserver<ScreenTransitionEvent>
    {
        private readonly Process process = Process.GetCurrentProcess();
        private double requestTime;

        private double SinceStart => (DateTime.Now - process.StartTime).TotalSeconds;

        public void OnNotify(LevelSelectedEvent selected) => requestTime = Clock.Real;

        public void OnNotify(LevelLoadedEvent loaded) => MeasureLevel().Forget();

        public void OnNotify(ScreenTransitionEvent transition)
        {
            if (transition.screen == ScreenType.MainMenu)
            {
                MeasureLobby().Forget();
            }
        }

        protected override void OnCreated()
        {
            Object.StaysAcrossScenes = true;
            EventManager.Instance.Subscribe<LevelSelectedEvent>(this);
            EventManager.Instance.Subscribe<LevelLoadedEvent>(this);
            EventManager.Instance.Subscribe<ScreenTransitionEvent>(this);
        }

        protected override void OnStarted() => MeasureFirstPicture().Forget();

        private async Task MeasureFirstPicture()
        {
            await Frame.End();
            if (!isRecording)
            {
                Benchmark.Print("start, first picture", SinceStart, "s", 0.3);
            }
        }

        private async Task MeasureLevel()
        {
            await Frame.End();
            if (isRecording)
            {
                await Frame.Delay(RecordingTime, Time.Real);
                window.Close();
                return;
            }

            Benchmark.Print("start, first level of a new player", SinceStart, "s", 0.85);
            Benchmark.Print("loading the first level", 1000 * (Clock.Real - requestTime), "ms", 150);

            await MeasureIdle("with music", 0.5);
            process.Refresh();
            Benchmark.Print("memory at the first level", process.WorkingSet64 / 1e6, "MB", 150);
            SaveManager.MusicEnabled = false;
            await MeasureIdle("without music", 0.2);
            SaveManager.CurrentLevel = ReturningLevel;
            window.Close();
        }

        private async Task MeasureLobby()
        {
            await Frame.End();
            Benchmark.Print("start, lobby of a returning player", SinceStart, "s", 0.7);
            window.Close();
        }

        private async Task MeasureIdle(string state, double target)
        {
            await Frame.Delay(IdleDelay, Time.Real);
            var cpuTime = Environment.CpuUsage.TotalTime;
            var start = Clock.Real;
            var frames = Frame.Count;
            await Frame.Delay(IdleTime, Time.Real);
            Benchmark.Print(
                $"idle game {state}, CPU time",
                100 * (Environment.CpuUsage.TotalTime - cpuTime).TotalSeconds / (Clock.Real - start),
                "%",
                target
            );

            // Don't count the frame in which the delay ends.
            Benchmark.Print($"idle game {state}", Frame.Count - frames - 1, "frames", 0);
        }
    }
}
