/*
 * Fades in a window with 300 buttons in a headless game, and prints the average and slowest frame
 * and the memory gained. The group starts fully transparent, and each measured frame raises its
 * alpha a little.
 */
using System.Diagnostics;

namespace Lexora.Bench;

/// <summary>Measures the frame times while a long list fades in. Only a few of its rows are visible.</summary>
internal static class ListBench
{
    private const int Buttons = 300;
    private const int Frames = 30;
    private const float RowHeight = 200;

    public static void Run()
    {
        using var game = new HeadlessGame(1080, 1920);
        var group = new Group { Alpha = 0 };
        // The rows are 60000 high in a window of 1300, so the mask leaves about seven of them
        // visible.
        game.Stage.Root.Add(new SceneObject("Window") { Box.At(70, 300, 940, 1300), group, new Mask(), Rows() });
        game.Wait();

        using var process = Process.GetCurrentProcess();
        var memory = process.PrivateMemorySize64;
        var frames = new List<double>();
        for (var frame = 1; frame <= Frames; frame++)
        {
            // Runs from 1/31 to 30/31, so the list is partly transparent in each measured frame
            // and never reaches 0 or 1.
            group.Alpha = (float)frame / (Frames + 1);
            frames.Add(Benchmark.MeasureCpuTime(() => game.Wait()));
        }

        // Process keeps the values it has read, so without this the memory would seem unchanged.
        process.Refresh();
        Benchmark.Print($"fading in a list of {Buttons} buttons", frames.Average(), "ms of CPU time per frame", 10);
        Benchmark.Print("slowest frame of that list", frames.Max(), "ms of CPU time", 100);
        Benchmark.Print("memory of that list", (process.PrivateMemorySize64 - memory) / 1e6, "MB", 20);
    }

    private static SceneObject Rows()
    {
        var rows = new SceneObject("Rows") { Box.At(0, 0, 940, Buttons * RowHeight) };
        for (var row = 0; row < Buttons; row++)
        {
            rows.Add(Button.Build(Box.At(60, row * RowHeight, 820, 150), $"Level {row}", null, icon: "play"));
        }

        return rows;
    }
}
