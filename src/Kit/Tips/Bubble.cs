namespace Lexora.Kit;

/// <summary>A speech bubble that points at an object and stays on the screen.</summary>
public sealed class Bubble : Component
{
    /// <summary>Minimum distance from the edge of the screen.</summary>
    private const float Margin = 32;

    /// <summary>Distance between the bubble and the object. The arrow of the bubble is in this gap.</summary>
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

    /// <param name="color">
    /// <see cref="Palette.Ink"/> for tips, <see cref="Palette.Paper"/> for tutorials and for labels of pictures.
    /// </param>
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

    /// <summary>Adds a border, so that the bubble stands out from a background of the same color.</summary>
    public void SetBorder(Edge rim)
    {
        shape.Body = shape.Body with { Border = rim };
        pointer.Tint = rim.Color;
    }

    /// <summary>Places the bubble above, below or next to an object, wherever it covers the least.</summary>
    /// <param name="obstacles">Areas that the bubble should not cover.</param>
    /// <returns>Whether the bubble fits on the screen without covering any of these areas.</returns>
    public bool PointAt(SKRect target, params SKRect[] obstacles)
    {
        var half = Box.ActualSize / 2;
        var screen = SKRect.Inflate(Screen, -Margin, -Margin);
        var middle = new Vector2(
            Within(target.MidX, screen.Left, screen.Right, half.X),
            Within(target.MidY, screen.Top, screen.Bottom, half.Y)
        );
        var above = middle with { Y = target.Top - Gap - half.Y };
        var below = middle with { Y = target.Bottom + Gap + half.Y };
        var left = middle with { X = target.Left - Gap - half.X };
        var right = middle with { X = target.Right + Gap + half.X };

        // If left and right are equally good, prefer the side that is nearer to the edge of the screen.
        var (outer, inner) = target.MidX < Screen.MidX ? (left, right) : (right, left);
        var position = ((Vector2[])[above, below, outer, inner]).Where(IsOnScreen).DefaultIfEmpty(below).MinBy(Covered);
        var isHorizontal = position == left || position == right;
        Aim(
            position,
            new(target.MidX, target.MidY),
            isHorizontal ? (position == right ? 0 : 180)
                : position == above ? -90
                : 90
        );
        return IsOnScreen(position) && Covered(position) == 0;

        SKRect At(Vector2 position) =>
            new(position.X - half.X, position.Y - half.Y, position.X + half.X, position.Y + half.Y);

        bool IsOnScreen(Vector2 position) => screen.Contains(At(position));

        float Covered(Vector2 position) =>
            obstacles.Sum(other => SKRect.Intersect(At(position), other) is var part ? part.Width * part.Height : 0);

        static float Within(float middle, float min, float max, float half) =>
            Math.Max(min + half, Math.Min(max - half, middle));
    }

    /// <param name="middle">Center of the bubble on the canvas.</param>
    /// <param name="aim">The point to aim at. The pointer stays on the bubble's edge.</param>
    private void Aim(Vector2 middle, Vector2 aim, float turn)
    {
        Box.Position = Box.PositionAt(middle);
        var direction = aim - middle;
        var half = Box.ActualSize / 2;
        var reach = half + new Vector2(PointerLength / 2 - 1);
        var corner = Vector2.Max(Vector2.Zero, half - new Vector2(shape.Body.CornerRadius.TopLeft + PointerLength));
        var isHorizontal = turn is 0 or 180;
        pointer.Box.Position = isHorizontal
            ? new(MathF.CopySign(reach.X, direction.X), -Math.Clamp(direction.Y, -corner.Y, corner.Y))
            : new(Math.Clamp(direction.X, -corner.X, corner.X), -MathF.CopySign(reach.Y, direction.Y));
        pointer.Box.Rotation = turn;
    }
}
