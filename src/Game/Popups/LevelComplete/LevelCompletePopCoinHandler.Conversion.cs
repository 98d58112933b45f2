namespace Lexora.Popups;

/// <content>The great moment of a win: the moves that were left turn into coins, one by one, and each makes it richer than the last.</content>
public sealed partial class LevelCompletePopCoinHandler
{
    /// <summary>Seconds from a move to its coin.</summary>
    internal const float ConversionTime = 0.3f;

    /// <summary>The notes through which the moves can rise.</summary>
    private const int Notes = 10;

    /// <summary>A win with this part of its level's moves left is as rich as it gets.</summary>
    private const float MaxIntensityShare = 0.5f;

    /// <summary>The coins that come along with a move, and after the last one, in the richest win.</summary>
    private const int MaxCoinsPerMove = 5,
        MaxCoinsAtEnd = 30;

    private readonly Particles conversionParticles;

    /// <summary>More coins on the same way. All of them arrive: whatever is seen here is the player's.</summary>
    private readonly Particles swarm;
    private int moves;
    private int convertedMoves;

    /// <summary>A move that was left is on its way to become coins.</summary>
    /// <param name="place">Where it begins.</param>
    public void ConvertMove(Vector2 place)
    {
        conversionParticles.Box.Position = conversionParticles.Box.PositionAt(place);
        conversionParticles.Emit(1);
        swarm.Emit((int)(MaxCoinsPerMove * GetIntensity(convertedMoves + 1)));
    }

    /// <summary>How brilliant a win is with so many moves, 0 to 1.</summary>
    private static float GetIntensity(int moves) =>
        Math.Clamp(moves / (MaxIntensityShare * Math.Max(1, EnergyManager.Instance.TotalEnergy)), 0, 1);

    private Particles BuildMoveCoins()
    {
        var coins = new Particles
        {
            Picture = "coin",
            Size = 52,
            Lifetime = ConversionTime,
            Speed = new(300, 500),
            Spread = 25,
            Target = coin.Box,
            Clock = Time.Unscaled,
        };
        coins.Arrived += OnMovesConverted;
        return coins;
    }

    private Particles BuildExtraCoins()
    {
        var coins = new Particles
        {
            Picture = "coin",
            Size = 40,
            Lifetime = new(ConversionTime, 2 * ConversionTime),
            Speed = new(150, 450),
            Target = coin.Box,
            Clock = Time.Unscaled,
        };
        coins.Arrived += _ => PulseCoin();
        return coins;
    }

    /// <summary>With each move the sum grows, the note is higher, and more coins come along.</summary>
    private void OnMovesConverted(int count)
    {
        convertedMoves = (int)Math.Min(moves, convertedMoves + ((long)count * LevelCompletePopEnergyHandler.Step));
        ShowAmount(int.CreateSaturating(Reward.CompletionReward + ((long)Reward.EnergyBonus * convertedMoves / moves)));
        AudioService.PlaySFX($"move_to_coin_{Math.Max(1, (long)Notes * convertedMoves / Math.Max(Notes, moves))}");
        PulseCoin();
    }

    /// <summary>The coin beside the sum takes another one in.</summary>
    private void PulseCoin()
    {
        Tween.Kill(coin);
        var max = 0.12f + (0.2f * GetIntensity(convertedMoves));
        Tween.Run(coin, 0.25f, part => coin.Box.Scale = new(1 + (max * (1 - part))), Ease.Out, clock: Time.Unscaled);
    }
}
