using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>
/// How soon the game shows itself and its first level, or the lobby to who knows it, and what it costs while nobody
/// touches it.
/// </summary>
internal static class StartBench
{
    public const string Argument = "start";
    public const string Rehearsal = "rehearsal";

    private const float Settling = 15;
    private const float Resting = 5;
    private const float AfterRehearsal = 3;

    /// <summary>Where the player is when he comes back.</summary>
    private const int KnownLevel = 21;

    /// <summary>
    /// A new player and the same one when he comes back, each in a process of its own, on a virtual screen where there
    /// is none.
    /// </summary>
    public static void Run()
    {
        using var screen =
            OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") == null
                ? new VirtualScreen()
                : null;

        // As "./play" does with every build.
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        Visit(folder, Rehearsal);
        File.Copy(
            Path.Combine(folder, JitProfile.Name),
            Path.Combine(AppContext.BaseDirectory, JitProfile.Name),
            overwrite: true
        );
        Directory.Delete(folder, recursive: true);

        Directory.CreateDirectory(folder);
        Visit(folder);
        Visit(folder);
        Directory.Delete(folder, recursive: true);

        void Visit(params string[] arguments)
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

    /// <summary>Is that process.</summary>
    /// <param name="isRehearsal">Ends soon after the first level has come, and tells nothing.</param>
    public static void Play(string folder, bool isRehearsal)
    {
        Log.Enabled = false;
        Files.DataFolder = folder;
        using var compiled = new JitProfile(folder, AppContext.BaseDirectory);
        Locally.SaveDeviceLanguageCode(Locally.DefaultLanguage);
        OneSignalService.PermissionRequestCount = 1;
        using (var window = new Window("Lexora"))
        {
            using var stage = new Stage();

            // It comes before the scene, whose services begin right behind the first picture.
            stage.Root.Add(new SceneObject("Measure") { new Measure(window, isRehearsal) });
            stage.Open(FirstScene.Build());
            window.Run(stage);
        }

        KeyValueStore.Current.Finish();
    }

    private sealed class Measure(Window window, bool isRehearsal)
        : Component,
            IEventObserver<LevelSelectedEvent>,
            IEventObserver<LevelLoadedEvent>,
            IEventObserver<ScreenTransitionEvent>
    {
        private readonly Process process = Process.GetCurrentProcess();
        private double asked;

        private double SinceStart => (DateTime.Now - process.StartTime).TotalSeconds;

        public void OnNotify(LevelSelectedEvent selected) => asked = Clock.Real;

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
            if (!isRehearsal)
            {
                Benchmark.Print("from the start of the process to the first picture", SinceStart, "s", 0.3);
            }
        }

        private async Task MeasureLevel()
        {
            await Frame.End();
            if (isRehearsal)
            {
                await Frame.Delay(AfterRehearsal, Time.Real);
                window.Close();
                return;
            }

            Benchmark.Print("from the start of the process to the first level", SinceStart, "s", 0.85);
            Benchmark.Print(
                "from the request for the first level to its first picture",
                1000 * (Clock.Real - asked),
                "ms",
                150
            );

            await MeasureRest("with music", 0.5);
            process.Refresh();
            Benchmark.Print("memory", process.WorkingSet64 / 1e6, "MB", 150);
            SaveManager.MusicEnabled = false;
            await MeasureRest("without music", 0.2);
            SaveManager.CurrentLevel = KnownLevel;
            window.Close();
        }

        private async Task MeasureLobby()
        {
            await Frame.End();
            Benchmark.Print("from the start of the process to the lobby, for who knows the game", SinceStart, "s", 0.7);
            window.Close();
        }

        private async Task MeasureRest(string how, double aim)
        {
            await Frame.Delay(Settling, Time.Real);
            var used = Environment.CpuUsage.TotalTime;
            var since = Clock.Real;
            var frames = Frame.Count;
            await Frame.Delay(Resting, Time.Real);
            Benchmark.Print(
                $"processor time at rest {how}",
                100 * (Environment.CpuUsage.TotalTime - used).TotalSeconds / (Clock.Real - since),
                "%",
                aim
            );

            // The one that ends this very rest is no fault of the game.
            Benchmark.Print($"frames at rest {how}", Frame.Count - frames - 1, "frames", 0);
        }
    }
}
