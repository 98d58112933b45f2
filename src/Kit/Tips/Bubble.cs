namespace Lexora.Kit;

/// <summary>Says something about a thing: its pointer aims at it, and all of it stays on the screen.</summary>
public sealed class Bubble : Component
{
    /// <summary>Between the bubble and the edge of the screen.</summary>
    private const float Margin = 32;

    /// <summary>Between the bubble and the thing, for the pointer.</summary>
    private const float Gap = 36;
    private const float PointerLength = 30;

    private static readonly Body Floating = Bodies.Flat(Palette.Paper, 36) with
    {
        Shadow = new(14, 16, Palette.Shadow.Fade(0.5f)),
    };

    private readonly Shape shape;
    private readonly Picture pointer;

    private Bubble(SKColor color) => (shape, pointer) = (new(Floating with { Fill = color }), new("pointer", color));

    private SKRect Screen => Object.Stage!.VisibleRect;

    /// <param name="color">Ink for a tip, paper for a lesson or for what a picture shows.</param>
    public static SceneObject Build(Box box, SKColor color, params SceneObject[] content)
    {
        var bubble = new Bubble(color);
        var tree = new SceneObject("Bubble")
        {
            box,
            new Group { BlocksPointer = false },
            new BitmapCache { IsStretched = true },
            bubble,
            bubble.shape,
            new SceneObject("Pointer") { Box.Square(100), bubble.pointer },
        };
        foreach (var part in content)
        {
            tree.Add(part);
        }

        return tree;
    }

    /// <summary>Sets it off from others of its colour that lie below.</summary>
    public void SetBorder(Edge rim)
    {
        shape.Body = shape.Body with { Border = rim };
        pointer.Tint = rim.Color;
    }

    /// <summary>Stands above a thing, or where there is no room below or beside it.</summary>
    /// <param name="keepOff">What must not be covered, or where there is no other way, as little as can be.</param>
    /// <returns>Whether there was a place for it.</returns>
    public bool PointAt(SKRect thing, params SKRect[] keepOff)
    {
        var half = Box.ActualSize / 2;
        var screen = SKRect.Inflate(Screen, -Margin, -Margin);
        var middle = new Vector2(
            Within(thing.MidX, screen.Left, screen.Right, half.X),
            Within(thing.MidY, screen.Top, screen.Bottom, half.Y)
        );
        var (above, below) = (
            middle with
            {
                Y = thing.Top - Gap - half.Y,
            },
            middle with
            {
                Y = thing.Bottom + Gap + half.Y,
            }
        );
        var (left, right) = (
            middle with
            {
                X = thing.Left - Gap - half.X,
            },
            middle with
            {
                X = thing.Right + Gap + half.X,
            }
        );

        // The nearer edge of the screen has less to cover.
        var (outer, inner) = thing.MidX < Screen.MidX ? (left, right) : (right, left);
        var place = ((Vector2[])[above, below, outer, inner]).Where(IsOnScreen).DefaultIfEmpty(below).MinBy(Covered);
        var isBeside = place == left || place == right;
        Aim(
            place,
            new(thing.MidX, thing.MidY),
            isBeside ? (place == right ? 0 : 180)
                : place == above ? -90
                : 90
        );
        return IsOnScreen(place) && Covered(place) == 0;

        SKRect At(Vector2 place) => new(place.X - half.X, place.Y - half.Y, place.X + half.X, place.Y + half.Y);

        bool IsOnScreen(Vector2 place) => screen.Contains(At(place));

        float Covered(Vector2 place) =>
            keepOff.Sum(other => SKRect.Intersect(At(place), other) is var part ? part.Width * part.Height : 0);

        static float Within(float middle, float min, float max, float half) =>
            Math.Max(min + half, Math.Min(max - half, middle));
    }

    /// <param name="middle">Where the bubble lies.</param>
    /// <param name="aim">What its pointer shows at, as far as the bubble has an edge there.</param>
    private void Aim(Vector2 middle, Vector2 aim, float turn)
    {
        Box.Position = Box.PositionAt(middle);
        var (way, half) = (aim - middle, Box.ActualSize / 2);
        var reach = half + new Vector2(PointerLength / 2 - 1);
        var corner = half - new Vector2(shape.Body.CornerRadius.TopLeft + PointerLength);
        var isBeside = turn is 0 or 180;
        pointer.Box.Position = isBeside
            ? new(MathF.CopySign(reach.X, way.X), -Math.Clamp(way.Y, -corner.Y, corner.Y))
            : new(Math.Clamp(way.X, -corner.X, corner.X), -MathF.CopySign(reach.Y, way.Y));
        pointer.Box.Rotation = turn;
    }
}
