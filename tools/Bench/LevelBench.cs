using System.Diagnostics;

namespace Lexora.Bench;

/// <summary>Measures how long the level compiler takes to create and check all levels, as in a full build.</summary>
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

        // Use the same garbage collector setting as the build. LevelCompiler.csproj explains the value.
        start.Environment["DOTNET_GCgen0size"] = "0x8000000";
        var watch = Stopwatch.StartNew();
        using var compiler = Process.Start(start)!;
        var lines = compiler.StandardOutput.ReadToEnd().TrimEnd().Split('\n');
        compiler.WaitForExit();
        Benchmark.Print($"creating the levels of {lines.Length - 1} collections", watch.Elapsed.TotalSeconds, "s", 20);
        Directory.Delete(folder, recursive: true);
    }
}
