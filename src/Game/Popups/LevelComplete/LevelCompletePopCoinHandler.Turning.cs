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
    private const int MostLeaping = 24;

    /// <summary>How much speed a coin that leaps loses until its end, and how many seconds it has.</summary>
    private const float Fall = 1300, Leaping = 0.75f;

    private readonly Particles turning;
    private readonly Particles fountain = new()
    {
        Picture = "coin",
        Size = 60,
        Life = new(0.8f * Leaping, Leaping),
        Drift = (0, new(0, -Fall, Ease.Linear)),
        Opacity = new(1, 0, Ease.In),
        Clock = Time.Unscaled,
    };
    private int moves;
    private int turned;

    /// <summary>Coins that leap up out of the medal and are gone before they fall, so that they never cross what can be read.</summary>
    public SceneObject Fountain => field ??= new("Fountain") { Box.Canvas(), new SceneObject("Spring") { Box.Sized(120, 40), fountain } };

    /// <summary>What they leap from.</summary>
    public Box? Spring { get; set; }

    /// <summary>A move that was left is on its way to become coins.</summary>
    /// <param name="place">Where it begins.</param>
    public void TurnMove(Vector2 place)
    {
        turning.Box.Position = turning.Box.PositionAt(place);
        turning.Emit(1);
    }

    /// <summary>How brilliant a win is with so many moves, 0 to 1.</summary>
    private static float Richness(int moves) => Math.Clamp(moves / (Plenty * Math.Max(1, EnergyManager.Instance.TotalEnergy)), 0, 1);

    private Particles BuildTurning()
    {
        var coins = new Particles { Picture = "coin", Size = 52, Life = TurnTime, Speed = new(300, 500), Spread = 25, Target = coin.Box, Clock = Time.Unscaled };
        coins.Arrived += OnMovesTurned;
        return coins;
    }

    /// <summary>With each move the sum grows, the note is higher, and more coins leap further.</summary>
    private void OnMovesTurned(int count)
    {
        turned = Math.Min(moves, turned + count);
        ShowAmount(Reward.CompletionReward + (Reward.EnergyBonus * turned / moves));
        AudioService.PlaySFX($"move_to_coin_{Math.Max(1, Notes * turned / Math.Max(Notes, moves))}");
        Leap(2 + (int)(4 * Richness(turned)));
    }

    private void Leap(int count)
    {
        var (rich, spring) = (Richness(turned), Spring!.CanvasMiddle);
        var highest = 1000 + (700 * rich);

        // Where the card stands high, they leap aside instead of out of the window.
        var room = ((spring.Y - Object.Stage!.VisibleRect.Top) / Leaping) + (Fall / 2);
        var part = Math.Min(1, room / highest);
        fountain.Box.Position = fountain.Box.PositionAt(spring);
        (fountain.Speed, fountain.Spread) = (new(0.7f * part * highest, part * highest), (25 + (25 * rich)) / part);
        fountain.Emit(count);
    }
}
