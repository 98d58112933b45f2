using System.Diagnostics;

namespace Lexora.Bench;

/// <summary>
/// How long all levels of the game take to be made from their words, checked and played, as in a build that makes them
/// anew.
/// </summary>
internal static class LevelBench
{
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        var start = new ProcessStartInfo(
            Path.Combine(AppContext.BaseDirectory, "Lexora.LevelCompiler"),
            ["make", "content", folder]
        )
        {
            RedirectStandardOutput = true,
        };

        // As its project file has it: with less, all threads stand still ten thousand times while memory is tidied up.
        start.Environment["DOTNET_GCgen0size"] = "0x8000000";
        var watch = Stopwatch.StartNew();
        using var compiler = Process.Start(start)!;
        var received = compiler.StandardOutput.ReadToEnd().TrimEnd().Split('\n');
        compiler.WaitForExit();
        Benchmark.Print(
            $"levels of {received.Length - 1} collections made, checked and played in all arrangements",
            watch.Elapsed.TotalSeconds,
            "s",
            20
        );
        Directory.Delete(folder, recursive: true);
    }
}
