using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;

namespace Lexora.LevelCompiler.Making;

/// <summary>A level that people have tried, and that gets its moves by what they needed.</summary>
/// <param name="Wins">How often they should win it, from 0 to 1.</param>
/// <param name="Moves">What each play took, the fewest first.</param>
/// <param name="GoodMoves">What a good player needs.</param>
internal sealed record PlaytestedLevel(Level Level, double Wins, IReadOnlyList<int> Moves, int GoodMoves)
{
    /// <summary>What nobody should lose gives more moves than the worst play has taken.</summary>
    private const double NeverLost = 1.25;

    /// <summary>No level makes up for more than so much of what others of its kind gave too much or too little.</summary>
    private const double MaxCorrection = 0.1;

    /// <summary>
    /// Gives them moves, one after another. A move more or less is much on a single level, so each makes up for the one of its kind before
    /// it, and on average they are won as often as they should.
    /// </summary>
    public static List<Level> AssignMoves(IEnumerable<PlaytestedLevel> levels)
    {
        var debts = new Dictionary<(string Type, string? Difficulty), double>();
        return
        [
            .. levels.Select(tried =>
            {
                var kind = (tried.Level.type, tried.Level.levelDifficulty);
                var wanted = tried.Wins + debts.GetValueOrDefault(kind);
                var fitting =
                    tried.Wins < 1
                        ? tried.Moves.Distinct().MinBy(moves => Math.Abs(tried.GetWinRate(moves) - wanted))
                        : (int)Math.Ceiling(tried.Moves[^1] * NeverLost);
                tried.Level.energy = Math.Max(LevelRules.MinEnergyFor(tried.GoodMoves), fitting);
                if (tried.Wins < 1)
                {
                    debts[kind] = Math.Clamp(
                        wanted - tried.GetWinRate(tried.Level.energy),
                        -MaxCorrection,
                        MaxCorrection
                    );
                }

                return tried.Level;
            }),
        ];
    }

    /// <summary>Who has as many moves as the worst of n plays took wins n of n + 1 others.</summary>
    private double GetWinRate(int moves) => Moves.Count(taken => taken <= moves) / (Moves.Count + 1.0);
}
