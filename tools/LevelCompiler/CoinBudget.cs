using System.Text.Json;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler;

/// <summary>What players earn on the way to a level, and what they pay who spend their coins on one thing alone.</summary>
/// <param name="last">That level.</param>
/// <param name="plays">For each level the moves that many plays took.</param>
internal sealed class CoinBudget(int last, IReadOnlyDictionary<Level, List<int>> plays)
{
    /// <summary>Who likes hints buys them once in so many levels.</summary>
    private const int LevelsForHints = 10;

    private readonly JsonElement economy = Settings.Read("content", "EconomyConfig");
    private readonly int priceOfMoves = Settings
        .Read("content", "EnergySystemSettings")
        .GetProperty("coinPrice")
        .GetInt32();
    private readonly int moreMoves = Settings
        .Read("content", "GeneralSettings")
        .GetProperty("extraEnergy")[0]
        .GetInt32();

    /// <summary>Those that count moves.</summary>
    private readonly List<(Level Level, List<int> Moves)> levels =
    [
        .. plays
            .Select(play => (Level: play.Key, Moves: play.Value))
            .Where(play => play.Level.levelNumber <= last && play.Level.levelNumber >= GetUnlockLevel("energySystem")),
    ];

    /// <summary>Buys more moves at each loss. The first ones are free, and each time in a level they cost twice as much as before.</summary>
    public (double Earned, double Paid) WhenBuyingMoves() =>
        (
            Earned((level, moves) => level.energy + Purchases(level, moves) * moreMoves - moves),
            Math.Max(
                0,
                levels.Sum(play =>
                    play.Moves.Average(moves => priceOfMoves * (Math.Pow(2, Purchases(play.Level, moves)) - 1))
                ) - priceOfMoves
            )
        );

    /// <summary>Buys hints, and begins a lost level anew.</summary>
    public (double Earned, double Paid) WhenBuyingHints() =>
        (
            Earned((level, moves) => moves <= level.energy ? level.energy - moves : null),
            last / LevelsForHints * Coins("powerUpsPrice")
        );

    private int Purchases(Level level, int moves) => Math.Max(0, (moves - level.energy + moreMoves - 1) / moreMoves);

    /// <param name="left">The moves that are left after a play, or null when it doesn't count.</param>
    private double Earned(Func<Level, int, int?> left) =>
        (GetUnlockLevel("energySystem") - GetUnlockLevel("coinEconomy")) * Coins("rewardLevelNormal")
        + levels.Sum(play =>
            Coins(play.Level.levelDifficulty == "hard" ? "rewardLevelHard" : "rewardLevelNormal")
            + Coins("extraEnergyMultiplier") * (play.Moves.Average(moves => left(play.Level, moves)) ?? 0)
        )
        + Gifts("ProgressBarGift", "rewards", "rewardID", "unlockLevel")
        + Gifts("GiftMilestone", "milestones", "milestoneId", "level");

    private static int GetUnlockLevel(string feature) =>
        Settings.Read("content", "GameplaySettings").GetProperty(feature).GetInt32();

    private int Coins(string setting) => economy.GetProperty(setting).GetInt32();

    private int Gifts(string kind, string steps, string id, string at)
    {
        var reached = Settings
            .Read("content", $"{kind}Collection")
            .GetProperty(steps)
            .EnumerateArray()
            .Where(step => step.GetProperty(at).GetInt32() <= last)
            .Select(step => step.GetProperty(id).GetInt32())
            .ToHashSet();
        return Settings
            .Read("content", $"{kind}RewardsCollection")
            .GetProperty("rewards")
            .EnumerateArray()
            .Where(gift =>
                reached.Contains(
                    (
                        gift.TryGetProperty("rewardID", out var number) ? number : gift.GetProperty("milestoneID")
                    ).GetInt32()
                )
            )
            .SelectMany(gift => gift.GetProperty("rewards").EnumerateArray())
            .Where(reward => reward.GetProperty("type").GetString() == "Coins")
            .Sum(reward => reward.GetProperty("amount").GetInt32());
    }
}
