using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Playing;

/// <summary>Plays levels to find out how many moves they take, and whether players can get stuck.</summary>
public static class Solver
{
    private const int AdversarialPlays = 12;

    /// <summary>The number of moves of a good solution; null if there is none.</summary>
    public static int? Moves(Level level, int attempt) => Solve(level, attempt)?.Moves;

    /// <summary>A good solution, played to its end; null if there is none.</summary>
    public static LevelPlay? Solve(Level level, int attempt)
    {
        var play = new LevelPlay(level, attempt);
        var won = level.type == "color" ? Paint(play) : new StrongPlayer().Play(play);
        return won ? play : null;
    }

    /// <summary>
    /// Whether players can complete categories in an order that leaves them stuck between glue and planks.
    /// </summary>
    public static bool HasDeadEnd(Level level, int attempt, int plays = AdversarialPlays)
    {
        var start = new LevelPlay(level, attempt);
        return start.HasObstacles
            && Enumerable.Range(0, plays).Any(seed => !new AdversarialPlayer(seed).Play(start.NewAttempt()));
    }

    /// <summary>Paints one category after another, pictures first, because they reveal the hidden words.</summary>
    private static bool Paint(LevelPlay play)
    {
        var board = play.Board;
        while (!play.IsWon)
        {
            var next = board
                .UncompletedCategories.OrderBy(category => !board.AllPictureCategories.Contains(category))
                .FirstOrDefault(category =>
                    board.Cells.Count(cell => !cell.IsHidden && cell.Category == category) == board.Columns
                );
            if (next == null || !play.Paint(next))
            {
                return false;
            }
        }

        return true;
    }
}
