using System.Diagnostics;
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>Measures how much the start of the ad module delays the frames of a level.</summary>
internal static class ModuleBench
{
    public const string Argument = "module";

    /// <summary>
    /// Measures the first and the second start of the ad module on a device. Each start runs in its own process,
    /// because code that has already run is faster.
    /// </summary>
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        foreach (var name in (string[])["first start on a device", "second start"])
        {
            using var game = Process.Start(Environment.ProcessPath!, [Argument, folder, name]);
            game.WaitForExit();
        }

        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Measures one start of the ad module in the current process.</summary>
    /// <param name="folder">
    /// The folder for the JIT profile. The two measured starts run in separate processes and share this folder, so that
    /// the second one can use the profile of the first.
    /// </param>
    public static void Play(string folder, string name)
    {
        using var profile = new JitProfile(folder, AppContext.BaseDirectory);
        using var files = new TestFiles();
        files.OverrideSettings(typeof(AdsSettings), """{ "adBehavior": 0, "bannerStartLevel": 1 }""");
        using var game = new TestGame();
        game.Open(21);
        game.Wait(5);

        var network = AdNetwork.Instance.Simulation;
        network.Scenario = network.Scenario with { FillRate = 1, Latency = new(0.3, 1.5) };
        ConfigController.Instance.GetConfig<AdsSettings>().adBehavior = 3;
        var slowest = Benchmark.MeasureThreadCpuTime(static () =>
            AdService.Instance.Initialize(hasConsent: true, doNotSell: false)
        );
        for (var end = Clock.Real + 20; Clock.Real < end; )
        {
            slowest = Math.Max(slowest, Benchmark.MeasureThreadCpuTime(() => game.Wait()));
        }

        Benchmark.Print($"slowest frame while the ad module starts, {name}", slowest, "ms on the main thread", 8);
    }
}
