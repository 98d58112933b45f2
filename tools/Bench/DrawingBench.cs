namespace Lexora.Bench;

/// <summary>Measures how much memory a frame allocates while 24 tiles move.</summary>
internal static class DrawingBench
{
    private const int Frames = 300;

    public static void Run()
    {
        Measure(540, 960, aim: 3);
        Measure(1080, 1920, aim: 9);
    }

    private static void Measure(int width, int height, double aim)
    {
        using var game = new HeadlessGame(width, height);
        game.Stage.Root.Add(BoardSample.Scenery(Mode.Normal));
        var tiles = BoardSample.Tiles().ToList();
        foreach (var tile in tiles)
        {
            game.Stage.Root.Add(tile);
        }
        Play(game, tiles, 30);

        var spent = Benchmark.MeasureCpuTime(() => Play(game, tiles, Frames));
        Benchmark.Print($"24 tiles moving at {width} x {height}", spent / Frames, "ms of processor time a frame", aim);
    }

    private static void Play(HeadlessGame game, List<SceneObject> tiles, int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            foreach (var (index, tile) in tiles.Index())
            {
                tile.Box.Offset = 40 * new Vector2(MathF.Sin(0.1f * frame + index), MathF.Cos(0.1f * frame + index));
            }
            game.Wait();
        }
    }
}
