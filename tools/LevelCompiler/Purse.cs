using System.Text.Json;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler;

/// <summary>The coins of somebody who buys more moves whenever there are none left, and nothing else.</summary>
internal sealed class Purse
{
    private readonly JsonElement economy = Settings.Read("content", "EconomyConfig");
    private readonly int price = Settings.Read("content", "EnergySystemSettings").GetProperty("coinPrice").GetInt32();
    private readonly int moreMoves = Settings.Read("content", "GeneralSettings").GetProperty("extraEnergy")[0].GetInt32();

    /// <summary>The coins that the way to a level brings, and those that more moves cost on average. The first ones are free.</summary>
    /// <param name="plays">For each level the moves that many plays took.</param>
    public (double Earned, double Paid) UpTo(int last, IReadOnlyDictionary<Level, List<int>> plays)
    {
        var (earned, paid) = (0.0, (double)-price);
        foreach (var (level, moves) in plays.Where(level => level.Key.levelNumber <= last))
        {
            earned += economy.GetProperty(level.levelDifficulty == "hard" ? "rewardLevelHard" : "rewardLevelNormal").GetInt32();
            foreach (var taken in moves)
            {
                // Each time in a level they cost twice as much as before.
                var times = Math.Max(0, (taken - level.energy + moreMoves - 1) / moreMoves);
                paid += price * (Math.Pow(2, times) - 1) / moves.Count;
                earned += economy.GetProperty("extraEnergyMultiplier").GetInt32() * (level.energy + times * moreMoves - taken) / (double)moves.Count;
            }
        }

        return (earned + Gifts("ProgressBarGift", "rewards", "rewardID", "unlockLevel") + Gifts("GiftMilestone", "milestones", "milestoneId", "level"), Math.Max(0, paid));

        int Gifts(string kind, string steps, string id, string at)
        {
            var reached = Settings.Read("content", $"{kind}Collection").GetProperty(steps).EnumerateArray()
                .Where(step => step.GetProperty(at).GetInt32() <= last).Select(step => step.GetProperty(id).GetInt32()).ToHashSet();
            return Settings.Read("content", $"{kind}RewardsCollection").GetProperty("rewards").EnumerateArray()
                .Where(gift => reached.Contains((gift.TryGetProperty("rewardID", out var number) ? number : gift.GetProperty("milestoneID")).GetInt32()))
                .SelectMany(gift => gift.GetProperty("rewards").EnumerateArray())
                .Where(reward => reward.GetProperty("type").GetString() == "Coins").Sum(reward => reward.GetProperty("amount").GetInt32());
        }
    }
}
