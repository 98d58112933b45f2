namespace Lexora.Popups;

/// <content>The great moment of a win: the moves that were left turn into coins, one by one, and each makes it richer than the last.</content>
public sealed partial class LevelCompletePopCoinHandler
{
    /// <summary>Seconds from a move to its coin.</summary>
    internal const float TurnTime = 0.3f;

    /// <summary>The notes through which the moves can rise.</summary>
    private const int Notes = 10;

    /// <summary>A win with this part of its level's moves left is as rich as it gets.</summary>
    private const float Plenty = 0.5f;

    /// <summary>The coins that come along with a move, and after the last one, in the richest win.</summary>
    private const int MostWithMove = 5,
        MostAtEnd = 30;

    private readonly Particles turning;

    /// <summary>More coins on the same way. All of them arrive: whatever is seen here is the player's.</summary>
    private readonly Particles swarm;
    private int moves;
    private int turned;

    /// <summary>A move that was left is on its way to become coins.</summary>
    /// <param name="place">Where it begins.</param>
    public void TurnMove(Vector2 place)
    {
        turning.Box.Position = turning.Box.PositionAt(place);
        turning.Emit(1);
        swarm.Emit((int)(MostWithMove * Richness(turned + 1)));
    }

    /// <summary>How brilliant a win is with so many moves, 0 to 1.</summary>
    private static float Richness(int moves) =>
        Math.Clamp(moves / (Plenty * Math.Max(1, EnergyManager.Instance.TotalEnergy)), 0, 1);

    private Particles BuildTurning()
    {
        var coins = new Particles
        {
            Picture = "coin",
            Size = 52,
            Life = TurnTime,
            Speed = new(300, 500),
            Spread = 25,
            Target = coin.Box,
            Clock = Time.Unscaled,
        };
        coins.Arrived += OnMovesTurned;
        return coins;
    }

    private Particles BuildSwarm()
    {
        var coins = new Particles
        {
            Picture = "coin",
            Size = 40,
            Life = new(TurnTime, 2 * TurnTime),
            Speed = new(150, 450),
            Target = coin.Box,
            Clock = Time.Unscaled,
        };
        coins.Arrived += _ => Swell();
        return coins;
    }

    /// <summary>With each move the sum grows, the note is higher, and more coins come along.</summary>
    private void OnMovesTurned(int count)
    {
        turned = (int)Math.Min(moves, turned + ((long)count * LevelCompletePopEnergyHandler.Step));
        ShowAmount(int.CreateSaturating(Reward.CompletionReward + ((long)Reward.EnergyBonus * turned / moves)));
        AudioService.PlaySFX($"move_to_coin_{Math.Max(1, (long)Notes * turned / Math.Max(Notes, moves))}");
        Swell();
    }

    /// <summary>The coin beside the sum takes another one in.</summary>
    private void Swell()
    {
        Tween.Kill(coin);
        var most = 0.12f + (0.2f * Richness(turned));
        Tween.Run(coin, 0.25f, part => coin.Box.Scale = new(1 + (most * (1 - part))), Ease.Out, clock: Time.Unscaled);
    }
}
