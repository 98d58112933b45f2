/*
 * Moves tiles over a board's scenery in a headless game and prints the average CPU time per frame
 * at two window sizes. Run calls Measure for each size, and Measure uses Play both to warm up and
 * to be timed.
 */
namespace Lexora.Bench;

/// <summary>Measures how long the CPU takes to draw a board while 24 tiles move.</summary>
internal static class DrawingBench
{
    private const int Frames = 300;

    public static void Run()
    {
        Measure(540, 960, target: 3);
        Measure(1080, 1920, target: 9);
    }

    private static void Measure(int width, int height, double target)
    {
        using var game = new HeadlessGame(width, height);
        game.Stage.Root.Add(BoardSample.Scenery(Mode.Normal));
        // The list makes sure that Play moves the same tiles that are added to the stage.
        var tiles = BoardSample.Tiles().ToList();
        foreach (var tile in tiles)
        {
            game.Stage.Root.Add(tile);
        }
        // These 30 frames stay out of the measurement, so one-time work of the first frames
        // doesn't raise the average.
        Play(game, tiles, 30);

        var cpuTime = Benchmark.MeasureCpuTime(() => Play(game, tiles, Frames));
        Benchmark.Print($"24 tiles moving at {width} x {height}", cpuTime / Frames, "ms of CPU time per frame", target);
    }

    private static void Play(HeadlessGame game, List<SceneObject> tiles, int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            foreach (var (index, tile) in tiles.Index())
            {
                // Each tile circles with a radius of 40, one radian ahead of the tile before it. A
                // turn takes about 63 frames (2π / 0.1).
                tile.Box.Offset = 40 * new Vector2(MathF.Sin(0.1f * frame + index), MathF.Cos(0.1f * frame + index));
            }
            game.Wait();
        }
    }
}
