namespace Lexora.Managers;

/// <summary>Debug tool that solves the current level without spending moves, by default except for two rows.</summary>
public sealed class AutoSolver : Component
{
    private Routine? solving;

    /// <summary>Delay after each swap, in seconds.</summary>
    public float swapDelay { get; init; } = 0.3f;

    /// <summary>Delay after each found category, in seconds.</summary>
    public float categoryDelay { get; init; } = 1;

    /// <summary>Whether to solve all rows. By default the last two rows are left to the tester.</summary>
    public bool solveFullLevel { get; init; }

    private static WordManager Board => WordManager.Instance;

    private static int Columns => Board.Grid.VisibleColumns;

    public void StartAutoSolve()
    {
        StopAutoSolve();
        solving = Routine.Start(Solve, Board.LevelEndToken);
    }

    public void StopAutoSolve() => solving?.Stop();

    protected override void OnDestroyed() => StopAutoSolve();

    private static List<IGrouping<string, WordItem>> OpenCategories(IEnumerable<WordItem> words) =>
        [
            .. words
                .Where(static word => !word.IsRevealed)
                .GroupBy(static word => word.Category)
                .OrderByDescending(static category => category.Count()),
        ];

    private async Task Solve(CancellationToken token)
    {
        Log.Info("[AutoSolver] Starting auto-solve process");
        foreach (var category in OpenCategories(Board.visibleWords.Where(static word => word.IsPictureCategory)))
        {
            var row = Enumerable
                .Range(0, Board.Grid.VisibleRows)
                .FirstOrDefault(static row => !Board.IsRowRevealed(row), -1);
            await Gather(category, row, token);
        }

        for (var row = 0; row < Board.Grid.VisibleRows - (solveFullLevel ? 0 : 2); row++)
        {
            if (OpenCategories(Board.GetWordsAtRow(row, Columns)) is [var max, ..])
            {
                await Gather(OpenCategories(Board.visibleWords).Find(category => category.Key == max.Key)!, row, token);
            }
        }

        Log.Info("[AutoSolver] Auto-solve process completed");
    }

    /// <summary>Swaps the tiles of a category into a row and waits for the reveal animation.</summary>
    private async Task Gather(IGrouping<string, WordItem> category, int row, CancellationToken token)
    {
        if (row < 0 || category.Count() < Columns)
        {
            return;
        }

        Log.Info($"[AutoSolver] Completing category '{category.Key}' in row {row}");
        foreach (var (column, word) in category.Take(Columns).Index())
        {
            var cell = row * Columns + column;
            if (word.GridIndex == cell || Board.GetWordAtGridIndex(cell) is not { } occupant)
            {
                continue;
            }

            Log.Info($"[AutoSolver] Swapping '{word.WordText}' with '{occupant.WordText}'");
            EventManager.Instance.Notify(new WordDragEndedEvent(word, cell, wasSuccessfulDrop: true));
            Board.HandleTileSwap(word, word, occupant);
            await Frame.Delay(swapDelay, token);
            await Frame.Until(static () => !Board.IsRevealingCategories, token);
        }

        await Frame.Delay(categoryDelay, token);
    }
}
