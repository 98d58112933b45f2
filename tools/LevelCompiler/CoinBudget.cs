using System.Text.Json;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler;

/// <summary>
/// Estimates how many coins players earn up to a level, and how many they spend if they only buy moves or only buy
/// hints.
/// </summary>
/// <param name="last">The last level that is part of the estimate.</param>
/// <param name="plays">The number of moves in each of many simulated plays, by level.</param>
internal sealed class CoinBudget(int last, IReadOnlyDictionary<Level, List<int>> plays)
{
    /// <summary>The number of levels between two purchases of hints.</summary>
    private const int LevelsPerHintPurchase = 10;

    private readonly JsonElement economy = Settings.Read("content", "EconomyConfig");
    private readonly int priceOfMoves = Settings
        .Read("content", "EnergySystemSettings")
        .GetProperty("coinPrice")
        .GetInt32();
    private readonly int moreMoves = Settings
        .Read("content", "GeneralSettings")
        .GetProperty("extraEnergy")[0]
        .GetInt32();

    /// <summary>The levels in which moves are limited, with the moves of their simulated plays.</summary>
    private readonly List<(Level Level, List<int> Moves)> levels =
    [
        .. plays
            .Select(play => (Level: play.Key, Moves: play.Value))
            .Where(play => play.Level.levelNumber <= last && play.Level.levelNumber >= GetUnlockLevel("energySystem")),
    ];

    /// <summary>
    /// Returns how many coins players earn and pay if they buy more moves whenever they run out. Their first purchase
    /// is free, and the price doubles with each purchase in the same level.
    /// </summary>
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

    /// <summary>
    /// Returns how many coins players earn and pay if they buy hints regularly, and restart lost levels instead of
    /// buying moves.
    /// </summary>
    public (double Earned, double Paid) WhenBuyingHints() =>
        (
            Earned((level, moves) => moves <= level.energy ? level.energy - moves : null),
            last / LevelsPerHintPurchase * Coins("powerUpsPrice")
        );

    private int Purchases(Level level, int moves) => Math.Max(0, (moves - level.energy + moreMoves - 1) / moreMoves);

    /// <param name="left">
    /// Returns the number of moves left at the end of a simulated play, or null if the player lost the level.
    /// </param>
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
