using System.Diagnostics;
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>What the start of the advertising module costs the frames of a board that is being played.</summary>
internal static class ModuleBench
{
    public const string Argument = "module";

    /// <summary>
    /// In processes of their own, since code that has run before is quicker: one that runs it for the first time ever,
    /// and the next.
    /// </summary>
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        foreach (var when in (string[])["for the first time ever", "from then on"])
        {
            using var game = Process.Start(Environment.ProcessPath!, [Argument, folder, when]);
            game.WaitForExit();
        }

        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Is such a process.</summary>
    /// <param name="folder">Keeps from one to the next what had to be compiled, as the player's folder does.</param>
    public static void Play(string folder, string when)
    {
        using var compiled = new JitProfile(folder, AppContext.BaseDirectory);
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

        Benchmark.Print(
            $"the advertising module starts {when}, the slowest frame",
            slowest,
            "ms of the main thread",
            8
        );
    }
}
