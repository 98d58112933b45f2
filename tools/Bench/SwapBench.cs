namespace Lexora.Bench;

/// <summary>Measures how fast the game rules process swaps that complete no category, on a full board.</summary>
internal static class SwapBench
{
    private const int Swaps = 1_000_000;

    public static void Run()
    {
        // Each category fills one column. Swaps within a column never complete a row.
        var words = Enumerable.Range(0, 24).Select(i => new LevelCell($"WORD {i}", "", $"CATEGORY {i % 4}", "", false));
        var board = BoardModel.FromLevelCells([.. words], null, (6, 4), null);
        Play(board, Swaps / 10);

        var cpuTime = Benchmark.MeasureCpuTime(() => Play(board, Swaps));
        Benchmark.Print("a million swaps", cpuTime / 1000, "s of CPU time", 1);
    }

    private static void Play(BoardModel board, int swaps)
    {
        for (var i = 0; i < swaps; i++)
        {
            board.TrySwap(i % 24, (i + 4) % 24);
        }
    }
}
