namespace Lexora.Bench;

/// <summary>
/// Measures how quickly the rules handle swaps that complete nothing, on a full board of the usual size.
/// </summary>
internal static class SwapBench
{
    private const int Swaps = 1_000_000;

    public static void Run()
    {
        // Each category fills a column, so that no swap completes a row.
        var words = Enumerable.Range(0, 24).Select(i => new LevelCell($"WORD {i}", "", $"CATEGORY {i % 4}", "", false));
        var board = BoardModel.FromLevelCells([.. words], null, (6, 4), null);
        Play(board, Swaps / 10);

        var spent = Benchmark.MeasureCpuTime(() => Play(board, Swaps));
        Benchmark.Print("a million swaps on a full board", spent / 1000, "s of processor time", 1);
    }

    private static void Play(BoardModel board, int swaps)
    {
        for (var i = 0; i < swaps; i++)
        {
            board.TrySwap(i % 24, (i + 4) % 24);
        }
    }
}
