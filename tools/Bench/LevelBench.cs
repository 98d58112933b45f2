using System.Diagnostics;

namespace Lexora.Bench;

/// <summary>
/// Measures how long it takes to generate, check and solve all levels, as in a build that generates them again.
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

        // The same value as in the compiler's project file. With less memory, garbage collections stop all threads
        // thousands of times.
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
