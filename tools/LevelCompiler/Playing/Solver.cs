using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Playing;

/// <summary>Plays levels to find out how many moves they take, and whether players can get stuck.</summary>
public static class Solver
{
    private const int AdversarialPlays = 12;

    /// <summary>Returns the number of moves of a good solution, or null if there is no solution.</summary>
    public static int? Moves(Level level, int attempt) => Solve(level, attempt)?.Moves;

    /// <summary>Solves a level with few moves. Returns the finished play, or null if there is no solution.</summary>
    public static LevelPlay? Solve(Level level, int attempt)
    {
        var play = new LevelPlay(level, attempt);
        var won = level.type == "color" ? Paint(play) : new StrongPlayer().Play(play);
        return won ? play : null;
    }

    /// <summary>
    /// Whether players can get stuck because of glue and planks if they complete the categories in the wrong order.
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
