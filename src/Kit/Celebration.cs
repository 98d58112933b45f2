namespace Lexora.Kit;

/// <summary>Throws small tiles from behind a card, and turns the rays around its medal.</summary>
public sealed class Celebration : Component
{
    /// <summary>Tiles of each color that a burst throws to each side.</summary>
    private const int ChipsPerSide = 9;

    /// <summary>Main direction of the tiles to each side, in degrees from straight up.</summary>
    private const float Direction = 20;

    /// <summary>Minimum room next to a card in which the tiles are visible.</summary>
    private const float MinRoom = 300;

    /// <summary>Start of the tiles next to a card, as a fraction of the window's height.</summary>
    private const float StartNextToCard = 1 / 3f;

    /// <summary>Seconds from one burst of tiles to the next.</summary>
    private const float BurstInterval = 0.45f;

    /// <summary>
    /// Seconds for which the rays around the medal turn. They stop, because an idle game should render no frames.
    /// </summary>
    private const float RayTurnTime = 12;

    /// <summary>Angle in degrees by which the rays around the medal turn.</summary>
    private const float RayTurn = 100;

    /// <summary>
    /// Small tiles in the colors of completed rows. Each color has an emitter for the left side (-1) and one for the
    /// right side (1).
    /// </summary>
    private readonly (int Side, Particles Emitter)[] chips;

    private Celebration() =>
        chips = [
            .. from shades in (ColorShades[])
                [ShadePalette.Coral, ShadePalette.Honey, ShadePalette.Fern, ShadePalette.Sky, ShadePalette.Orchid]
            from side in (int[])[-1, 1]
            select (
                side,
                new Particles
                {
                    Picture = "chip",
                    Tint = shades.Medium,
                    Size = 64,
                    Lifetime = new(1.2f, 1.7f),
                    Speed = new(400, 1100),
                    Direction = side * Direction,
                    Spread = 52,
                    Drift = (0, new(0, -2200, Ease.Linear)),
                    Scale = new(0.7f, 1.2f),
                    Opacity = new(1, 0, Ease.In),
                    Clock = Time.Unscaled,
                }
            ),
        ];

    /// <summary>Builds the effect.</summary>
    public static SceneObject Build()
    {
        var celebration = new Celebration();
        var root = new SceneObject("Celebration") { celebration };
        foreach (var (_, emitter) in celebration.chips)
        {
            root.Add(new SceneObject("Chips") { Box.Sized(300, 60), emitter });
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
    /// <param name="card">
    /// Area of the popup's card on the canvas. The tiles are thrown from behind its upper edge, or from both sides if
    /// there is room, because in wide windows they would leave the window above the card. Null if the popup has no
    /// card. The tiles then start at the center of the rays.
    /// </param>
    public void Play(int bursts, SKRect? card = null)
    {
        var rays = Object.Parent!.Find<Rays>()!;
        var window = Object.Stage!.VisibleRect;
        foreach (var (side, emitter) in chips)
        {
            emitter.Bursts.Clear();
            emitter.Bursts.Add(new(ChipsPerSide, Cycles: bursts, Interval: BurstInterval));
            emitter.Box.Position = emitter.Box.PositionAt(
                card is not { } area ? rays.Box.CanvasCenter
                : area.Left - window.Left < MinRoom ? new(area.MidX, area.Top)
                : new(side < 0 ? area.Left : area.Right, window.Top + (StartNextToCard * window.Height))
            );
            emitter.Play();
        }

        Tween.Run(this, RayTurnTime, part => rays.Turn = RayTurn * part, Ease.Out, clock: Time.Unscaled);
    }

    protected override void OnDisabled() => Tween.Kill(this);
}
