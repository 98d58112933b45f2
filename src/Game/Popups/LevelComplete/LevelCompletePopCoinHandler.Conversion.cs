namespace Lexora.Popups;

/// <content>
/// Animates the conversion of the remaining moves to coins. The effects get stronger with each converted move.
/// </content>
public sealed partial class LevelCompletePopCoinHandler
{
    /// <summary>Duration of a coin's flight from the remaining moves to the number of coins, in seconds.</summary>
    internal const float ConversionTime = 0.3f;

    /// <summary>
    /// Number of different notes, from low to high, that are played while moves are converted to coins.
    /// </summary>
    private const int Notes = 10;

    /// <summary>The effects reach their full strength if at least this fraction of the level's moves is left.</summary>
    private const float MaxIntensityShare = 0.5f;

    /// <summary>
    /// Max number of additional decorative coins for each converted move, and at the end of the conversion.
    /// </summary>
    private const int MaxCoinsPerMove = 5,
        MaxCoinsAtEnd = 30;

    private readonly Particles conversionParticles;

    /// <summary>Additional flying coins for decoration. They don't change the displayed number of coins.</summary>
    private readonly Particles extraCoins;
    private int moves;
    private int convertedMoves;

    /// <summary>Animates a coin that flies from the remaining moves to the displayed number of coins.</summary>
    /// <param name="place">Start position of the coin on the canvas.</param>
    public void ConvertMove(Vector2 place)
    {
        conversionParticles.Box.Position = conversionParticles.Box.PositionAt(place);
        conversionParticles.Emit(1);
        extraCoins.Emit((int)(MaxCoinsPerMove * GetIntensity(convertedMoves + 1)));
    }

    /// <summary>Strength of the effects for a number of remaining moves, 0 to 1.</summary>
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

    /// <summary>Updates the displayed number of coins and plays the next note when coins arrive.</summary>
    private void OnMovesConverted(int count)
    {
        convertedMoves = (int)Math.Min(moves, convertedMoves + ((long)count * LevelCompletePopEnergyHandler.Step));
        ShowAmount(int.CreateSaturating(Reward.CompletionReward + ((long)Reward.EnergyBonus * convertedMoves / moves)));
        AudioService.PlaySFX($"move_to_coin_{Math.Max(1, (long)Notes * convertedMoves / Math.Max(Notes, moves))}");
        PulseCoin();
    }

    /// <summary>Briefly enlarges the coin icon next to the number of coins.</summary>
    private void PulseCoin()
    {
        Tween.Kill(coin);
        var max = 0.12f + (0.2f * GetIntensity(convertedMoves));
        Tween.Run(coin, 0.25f, part => coin.Box.Scale = new(1 + (max * (1 - part))), Ease.Out, clock: Time.Unscaled);
    }
}
