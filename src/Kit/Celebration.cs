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

    private Celebration() =>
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
                Clock = Time.Unscaled,
            },
        ];

    /// <summary>Builds the effect.</summary>
    public static SceneObject Build()
    {
        var celebration = new Celebration();
        var root = new SceneObject("Celebration") { celebration };
        foreach (var color in celebration.chips)
        {
            root.Add(new SceneObject("Chips") { Box.Sized(300, 60), color });
        }

        return root;
    }

    /// <summary>Adds the effect to a popup, in front of its dimmer and behind its content. Returns the popup.</summary>
    public static SceneObject AddTo(SceneObject popUp)
    {
        var celebration = Build();
        popUp.Add(celebration);
        celebration.SiblingIndex = 1;
        return popUp;
    }

    /// <summary>Plays the effect. The popup must contain <see cref="Rays"/>.</summary>
    /// <param name="bursts">
    /// Number of bursts, which grows with the player's achievement: 1 for a level, 2 for a hard level or a gift, 3 for
    /// something that takes many levels.
    /// </param>
    /// <param name="source">
    /// Point on the canvas from which the tiles are thrown. By default it is the center of the rays.
    /// </param>
    public void Play(int bursts, Vector2? source = null)
    {
        var rays = Object.Parent!.Find<Rays>()!;
        foreach (var color in chips)
        {
            color.Bursts.Clear();
            color.Bursts.Add(new(ChipsPerColor, Cycles: bursts, Interval: BurstInterval));
            color.Box.Position = color.Box.PositionAt(source ?? rays.Box.CanvasCenter);
            color.Play();
        }

        Tween.Run(this, RayTurnTime, part => rays.Turn = RayTurn * part, Ease.Out, clock: Time.Unscaled);
    }

    protected override void OnDisabled() => Tween.Kill(this);
}
