namespace Lexora.Kit;

/// <summary>Throws small tiles from behind a card, and turns the rays around its medal.</summary>
public sealed class Celebration : Component
{
    private const int ChipsPerColor = 18;

    /// <summary>Seconds from one burst of tiles to the next.</summary>
    private const float BurstInterval = 0.45f;

    /// <summary>
    /// Seconds for which the rays around the medal turn. They stop, because an idle game should render no frames.
    /// </summary>
    private const float RayTurnTime = 12;

    /// <summary>Angle in degrees by which the rays around the medal turn.</summary>
    private const float RayTurn = 100;

    /// <summary>Small tiles in the colors of completed rows, with one emitter for each color.</summary>
    private readonly Particles[] chips;

    private Celebration(int bursts) =>
        chips = [
            .. from shades in (ColorShades[])
                [ShadePalette.Coral, ShadePalette.Honey, ShadePalette.Fern, ShadePalette.Sky, ShadePalette.Orchid]
            select new Particles
            {
                Picture = "chip",
                Tint = shades.Medium,
                Size = 64,
                Lifetime = new(1.2f, 1.7f),
                Speed = new(400, 1100),
                Spread = 72,
                Drift = (0, new(0, -2200, Ease.Linear)),
                Scale = new(0.7f, 1.2f),
                Opacity = new(1, 0, Ease.In),
                Bursts = [new(ChipsPerColor, Cycles: bursts, Interval: BurstInterval)],
                Clock = Time.Unscaled,
            },
        ];

    /// <summary>Builds the effect. Add it to the popup behind the card.</summary>
    /// <param name="bursts">Number of bursts, which should grow with the player's achievement.</param>
    public static SceneObject Build(int bursts = 1)
    {
        var celebration = new Celebration(bursts);
        var root = new SceneObject("Celebration") { celebration };
        foreach (var color in celebration.chips)
        {
            root.Add(new SceneObject("Chips") { Box.Sized(300, 60), color });
        }

        return root;
    }

    /// <param name="source">Point on the canvas from which the tiles are thrown.</param>
    public void Play(Vector2 source, Rays rays)
    {
        foreach (var color in chips)
        {
            color.Box.Position = color.Box.PositionAt(source);
            color.Play();
        }

        Tween.Run(this, RayTurnTime, part => rays.Turn = RayTurn * part, Ease.Out, clock: Time.Unscaled);
    }
}
