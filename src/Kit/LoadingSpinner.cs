/*
 * Draws a ring of colored tiles that shrink along the circle. The animator made in Build runs a
 * single state that drives Rotation from 0 to 1 through RotationChannel, and Draw turns that value
 * into tile positions. The tiles move around the circle but stay upright.
 */
namespace Lexora.Kit;

/// <summary>Rotating tiles that are shown while the player has to wait.</summary>
public sealed class LoadingSpinner : Graphic
{
    private const float MaxTileSize = 0.64f;
    private const float MinTileSize = 0.34f;
    private const float TurnTime = 1.8f;

    private static readonly ColorShades[] Colors =
    [
        ShadePalette.Coral,
        ShadePalette.Honey,
        ShadePalette.Fern,
        ShadePalette.Sky,
        ShadePalette.Iris,
        ShadePalette.Rose,
    ];

    private static readonly Channel RotationChannel = Channel.Of<LoadingSpinner>(
        nameof(Rotation),
        static tiles => tiles.Rotation,
        static (tiles, turn) => tiles.Rotation = turn
    );

    private static readonly AnimationStateMachine StateMachine = new()
    {
        States =
        [
            new("Turning")
            {
                // The state leads back to itself. Since 0 and 1 are the same angle and the easing
                // is linear, the restart can't be seen.
                Clip = new(TurnTime) { Track.Of(RotationChannel, 0, 1, Ease.Linear) },
                Next = "Turning",
            },
        ],
    };

    private float rotation;

    /// <summary>The current rotation, from 0 to 1 for a full turn.</summary>
    private float Rotation
    {
        get => rotation;
        set => Set(ref rotation, value);
    }

    /// <param name="radius">Radius of the circle on which the tiles move.</param>
    public static SceneObject Build(float radius) =>
        new("Waiting")
        {
            Box.Square(2 * radius),
            new LoadingSpinner(),
            new Animator(StateMachine) { Clock = Time.Unscaled },
        };

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        var radius = box.Width / 2;
        foreach (var (place, color) in Colors.Index())
        {
            var part = (float)place / Colors.Length;
            // Sizes are relative to the radius. The last of the six tiles has part 5/6, so its
            // side is 0.64 - 0.3 * 5/6 = 0.39 of the radius; MinTileSize itself isn't reached.
            var side = radius * (MaxTileSize + ((MinTileSize - MaxTileSize) * part));
            // Angle 0 is at the top and angles grow clockwise: a sum of 0.25 gives sin 1 and cos
            // 0, the rightmost point.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (rotation + part));
            var tile = SKRect.Create(
                box.MidX + (radius * sin) - (side / 2),
                box.MidY - (radius * cos) - (side / 2),
                side,
                side
            );
            (Bodies.Slab(SurfaceStyle.Colored(color), 0.24f * side, 0.08f * side) with { Shadow = default }).Draw(
                canvas,
                tile
            );
        }
    }

    /// <summary>
    /// Tiles are centered on the edge of the box, so the largest extends 0.32 of the radius beyond
    /// it. Keep 0.35 above half of MaxTileSize when changing the sizes.
    /// </summary>
    protected override SKRect VisualBounds(SKRect box) =>
        SKRect.Inflate(box, 0.35f * box.Width / 2, 0.35f * box.Width / 2);
}
