namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Base class of simulated players. They reserve rows for categories, move glued groups into these rows, and then
/// single words.
/// </summary>
internal abstract class Player
{
    /// <summary>
    /// Plays the level to its end. Returns false if the player gets stuck, which must not happen on a valid level.
    /// </summary>
    public bool Play(LevelPlay play)
    {
        while (!IsFinished(play))
        {
            var grid = ObserveBoard(play);
            var next = Goals(play, grid)
                .Select(goal => (Goal: goal, Moves: BringGroups(grid, goal)))
                .FirstOrDefault(plan => plan.Moves != null);
            if ((next.Moves == null || !ExecutePlan(play, next.Goal, next.Moves)) && !TryAnotherIdea(play, next.Goal))
            {
                return false;
            }
        }

        return true;
    }

    /// <summary>Whether the simulated player stops here. By default, it plays until the level is won.</summary>
    protected virtual bool IsFinished(LevelPlay play) => play.IsWon;

    /// <summary>The board as the player sees it.</summary>
    protected virtual Grid ObserveBoard(LevelPlay play) => new(play);

    /// <summary>
    /// Called when the player has failed to reach a goal, or has found none. Returns whether the player continues.
    /// </summary>
    protected virtual bool TryAnotherIdea(LevelPlay play, Goal? goal) => false;

    /// <summary>The goals that the player considers next, the best one first.</summary>
    protected abstract IEnumerable<Goal> Goals(LevelPlay play, Grid grid);

    /// <summary>
    /// The categories that can be completed now, with each possible row and the number of words still missing there.
    /// </summary>
    protected static IEnumerable<(int Category, int Row, int Missing)> OpenRows(Grid grid)
    {
        var rows = grid.OpenRows();
        foreach (var (category, words) in grid.CountWords().Index())
        {
            if (words != grid.Columns)
            {
                continue;
            }

            foreach (var row in rows)
            {
                yield return (category, row, grid.Columns - grid.CountWords(category, row));
            }
        }
    }

    /// <summary>Makes the planned moves, then swaps single words until a category completes.</summary>
    private bool ExecutePlan(LevelPlay play, Goal goal, List<(int Word, int Target)> moves)
    {
        var completed = play.Board.CompletedCategories.Count;
        foreach (var (word, target) in moves)
        {
            if (!play.Drag(word, target))
            {
                return false;
            }

            if (play.Board.CompletedCategories.Count > completed)
            {
                return true;
            }
        }

        var grid = ObserveBoard(play);
        while (NextSwap(grid, goal) is (var cell, var target) && play.Drag(grid.Word(cell), grid.Word(target)))
        {
            if (play.Board.CompletedCategories.Count > completed)
            {
                return true;
            }

            grid.Swap(cell, target);
        }

        return false;
    }

    /// <summary>
    /// Returns the moves that bring every word of the glued groups into the row of its category, or null if none are
    /// found.
    /// </summary>
    private static List<(int Word, int Target)>? BringGroups(Grid grid, Goal goal)
    {
        if (grid.Groups == 0)
        {
            return [];
        }

        var groups = Enumerable.Range(0, grid.Groups).ToList();
        if (!groups.TrueForAll(group => Places(grid, goal, group).Any()))
        {
            return null;
        }

        var misplaced = groups.Count(group => IsMisplaced(grid, goal, group));
        return BringGroups(grid, goal, misplaced) ?? BringGroups(grid, goal, misplaced + 1);
    }

    private static List<(int Word, int Target)>? BringGroups(Grid grid, Goal goal, int movesLeft)
    {
        var groups = Enumerable.Range(0, grid.Groups).ToList();
        var misplaced = groups.FindAll(group => IsMisplaced(grid, goal, group));
        if (misplaced.Count == 0)
        {
            return [];
        }

        if (misplaced.Count > movesLeft)
        {
            return null;
        }

        // If there is a move to spare, also try to move groups that are already in their rows, to make room for others.
        foreach (var group in misplaced.Count == movesLeft ? misplaced : groups)
        {
            var lead = grid.CellsOf(group)[0];
            var targets = misplaced.Count == movesLeft ? Places(grid, goal, group) : Enumerable.Range(0, grid.Cells);
            foreach (var target in targets.Where(target => target != lead))
            {
                if (
                    grid.Moved(group, target - lead) is { } moved
                    && BringGroups(moved, goal, movesLeft - 1) is { } rest
                )
                {
                    return [(grid.Word(lead), grid.Word(target)), .. rest];
                }
            }
        }

        return null;
    }

    private static bool IsMisplaced(Grid grid, Goal goal, int group) =>
        !grid.CellsOf(group).TrueForAll(cell => goal.IsRight(grid.Category(cell), cell / grid.Columns));

    /// <summary>
    /// The cells to which the first word of a glued group can move so that each word of the group is in the row of its
    /// category.
    /// </summary>
    private static IEnumerable<int> Places(Grid grid, Goal goal, int group)
    {
        var cells = grid.CellsOf(group);
        return Enumerable
            .Range(0, grid.Cells)
            .Where(target =>
                cells.TrueForAll(cell =>
                    cell + target - cells[0] is var position
                    && position >= 0
                    && position < grid.Cells
                    && !grid.IsHeld(position)
                    && goal.IsRight(grid.Category(cell), position / grid.Columns)
                )
            );
    }

    /// <summary>
    /// The swap of two single words that puts the most words into their rows. Among equally good swaps, prefers one
    /// that prepares a good next swap.
    /// </summary>
    private static (int Cell, int Target)? NextSwap(Grid grid, Goal goal)
    {
        Span<int> free = stackalloc int[grid.Cells];
        Span<int> wrong = stackalloc int[grid.Cells];
        var freeCount = 0;
        var wrongCount = 0;

        // For each cell, the rows in which its word would be right, one bit per row.
        Span<int> right = stackalloc int[grid.Cells];
        for (var cell = 0; cell < grid.Cells; cell++)
        {
            if (!grid.IsFree(cell))
            {
                continue;
            }

            right[cell] = goal.RightRows(grid.Category(cell));
            free[freeCount++] = cell;
            if (!IsIn(right[cell], cell, grid.Columns))
            {
                wrong[wrongCount++] = cell;
            }
        }

        (int Cell, int Target)? best = null;
        var bestValue = 0;
        foreach (var cell in wrong[..wrongCount])
        {
            foreach (var other in free[..freeCount])
            {
                var fits = IsIn(right[other], cell, grid.Columns);
                if (!IsIn(right[cell], other, grid.Columns) || (!fits && IsIn(right[other], other, grid.Columns)))
                {
                    continue;
                }

                // Prefer a swap after which the displaced word can reach its own row with the next swap.
                var value =
                    fits ? 4
                    : bestValue < 2 && HasPartner(right, wrong[..wrongCount], other, grid.Columns) ? 2
                    : 1;
                if (value == 4)
                {
                    return (cell, other);
                }

                if (value > bestValue)
                {
                    best = (cell, other);
                    bestValue = value;
                }
            }
        }

        return best;
    }

    private static bool IsIn(int rows, int cell, int columns) => (rows >> (cell / columns) & 1) != 0;

    private static bool HasPartner(ReadOnlySpan<int> right, ReadOnlySpan<int> wrong, int other, int columns)
    {
        foreach (var third in wrong)
        {
            if (IsIn(right[other], third, columns) && IsIn(right[third], other, columns))
            {
                return true;
            }
        }

        return false;
    }
}
