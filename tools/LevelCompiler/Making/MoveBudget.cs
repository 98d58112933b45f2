using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;

namespace Lexora.LevelCompiler.Making;

/// <summary>Chooses how many moves a level gives.</summary>
internal static class MoveBudget
{
    /// <summary>
    /// Max deviation from the planned number of moves, as a fraction of that number. The deviation brings the level
    /// closer to its planned win rate.
    /// </summary>
    private const double Tolerance = 0.2;

    /// <summary>Returns the number of moves, and the share of players who win with them.</summary>
    /// <param name="plays">The moves that simulated players took to win the level.</param>
    /// <param name="needed">The moves that a good player needs on the first attempt and after restarts.</param>
    public static (int Moves, double WinRate) Choose(
        Level level,
        LevelShape shape,
        IReadOnlyCollection<int> plays,
        IReadOnlyList<int> needed
    )
    {
        var planned = shape.MovesPerMove * needed[0];
        var min = Math.Max(LevelRules.GetMinEnergy(level, needed.Max()), (int)Math.Ceiling(planned * (1 - Tolerance)));
        var max = Math.Max(min, (int)(planned * (1 + Tolerance)));
        return Enumerable
            .Range(min, max - min + 1)
            .Select(moves => (moves, WinRate: GetWinRate(moves)))
            .OrderBy(choice => Math.Abs(choice.WinRate - shape.TargetWinRate))
            .ThenBy(choice => Math.Abs(choice.moves - planned))
            .First();

        // Estimates the win rate. Even if all n simulated plays are won, the estimate is n / (n + 1) rather than 1.
        double GetWinRate(int moves) => plays.Count(taken => taken <= moves) / (plays.Count + 1.0);
    }
}
