/*
 * Draws six glazed tiles that circle clockwise without end, each smaller than the one before it in
 * the list. Build pairs the graphic with an Animator, whose looping plan moves Turn from 0 to 1.
 * Draw derives the place and size of each tile from that value and the tile's index, so no tile
 * has a state of its own.
 */
namespace Lexora.Kit;

/// <summary>Glazed tiles on their way round, for as long as the player has to wait.</summary>
public sealed class WaitingTiles : Graphic
{
    /// <summary>
    /// Tile sides are given as a share of the circle's radius.
    /// </summary>
    private const float Largest = 0.64f;
    private const float Smallest = 0.34f;
    private const float TurnTime = 1.8f;

    /// <summary>
    /// The order sets place and size, and the count sets the spacing: six colours lie 60 degrees
    /// apart.
    /// </summary>
    private static readonly Glaze[] Colours =
    [
        Glazes.Coral,
        Glazes.Honey,
        Glazes.Fern,
        Glazes.Sky,
        Glazes.Iris,
        Glazes.Rose,
    ];

    private static readonly Channel Way = Channel.Of<WaitingTiles>(
        nameof(Turn),
        static tiles => tiles.Turn,
        static (tiles, turn) => tiles.Turn = turn
    );

    private static readonly AnimationPlan Plan = new()
    {
        States =
        [
            new("Turning")
            {
                // Linear easing keeps the speed even, and turns 0 and 1 give the same picture, so
                // the loop has no visible seam.
                Clip = new(TurnTime) { Track.Of(Way, 0, 1, Ease.Linear) },
                Next = "Turning",
            },
        ],
    };

    private float turn;

    /// <summary>How much of a turn the tiles have made.</summary>
    private float Turn
    {
        get => turn;
        set => Set(ref turn, value);
    }

    /// <param name="radius">Of the circle on which the tiles lie.</param>
    public static SceneObject Build(float radius) =>
        new("Waiting")
        {
            Box.Square(2 * radius),
            new WaitingTiles(),
            new Animator(Plan) { Clock = Time.Unscaled },
        };

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        var radius = box.Width / 2;
        foreach (var (place, colour) in Colours.Index())
        {
            var part = (float)place / Colours.Length;
            // For example, the tile at index 3 has part 0.5, so its side is 0.49 of the radius.
            var side = radius * (Largest + ((Smallest - Largest) * part));
            // Sine for x and minus cosine for y put angle 0 at the top. Since y grows downwards, a
            // rising turn moves the tiles clockwise: at 0.25 the first one is on the right.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (turn + part));
            var tile = SKRect.Create(
                box.MidX + (radius * sin) - (side / 2),
                box.MidY - (radius * cos) - (side / 2),
                side,
                side
            );
            (Bodies.Slab(Coat.Glazed(colour), 0.24f * side, 0.08f * side) with { Shadow = default }).Draw(canvas, tile);
        }
    }

    /// <summary>
    /// Tiles are centred on the circle, so they stick out of the box by up to half a side, 0.32 of
    /// the radius. The margin of 0.35 covers that; raise it if Largest goes above 0.7.
    /// </summary>
    protected override SKRect Ink(SKRect box) => SKRect.Inflate(box, 0.35f * box.Width / 2, 0.35f * box.Width / 2);
}
