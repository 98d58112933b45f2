namespace Lexora.Kit;

/// <summary>Says something about a thing: its pointer aims at it, and all of it stays on the screen.</summary>
public sealed class Bubble : Component
{
    /// <summary>Between the bubble and the edge of the screen.</summary>
    private const float Margin = 32;

    /// <summary>Between the bubble and the thing, for the pointer.</summary>
    private const float Gap = 36;
    private const float PointerLength = 30;

    private static readonly Body Floating = Bodies.Flat(Palette.Paper, 36) with { Shadow = new(14, 16, Palette.Shadow.Fade(0.5f)) };

    private readonly Shape shape;
    private readonly Picture pointer;

    private Bubble(SKColor colour) =>
        (shape, pointer) = (new(Floating with { Fill = colour }), new("pointer", colour));

    private SKRect Screen => Object.Stage!.VisibleRect;

    /// <param name="colour">Ink for a tip, paper for a lesson or for what a picture shows.</param>
    public static SceneObject Build(Box box, SKColor colour, params SceneObject[] content)
    {
        var bubble = new Bubble(colour);
        var tree = new SceneObject("Bubble")
        {
            box,
            new Group { BlocksPointer = false },
            new KeptPicture { IsStretched = true },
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
    public void Rim(Edge rim)
    {
        shape.Body = shape.Body with { Ring = rim };
        pointer.Tint = rim.Colour;
    }

    /// <summary>Stands beside a thing where there is more room.</summary>
    public void AimBeside(SKRect thing)
    {
        var isRight = thing.MidX < Screen.MidX;
        var edge = isRight ? thing.Right + Gap : thing.Left - Gap;
        Aim(new(edge + ((isRight ? 1 : -1) * Box.Width / 2), thing.MidY), new(isRight ? thing.Right : thing.Left, thing.MidY), isRight ? 0 : 180);
    }

    /// <summary>Stands above a thing, or below where there is no room.</summary>
    public void AimAbove(SKRect thing)
    {
        var isAbove = thing.Top - Gap - Box.Height > Screen.Top + Margin;
        var left = Math.Clamp(thing.MidX, Screen.Left + Margin + (Box.Width / 2), Screen.Right - Margin - (Box.Width / 2));
        var edge = isAbove ? thing.Top - Gap : thing.Bottom + Gap;
        Aim(new(left, edge + ((isAbove ? -1 : 1) * Box.Height / 2)), new(thing.MidX, isAbove ? thing.Top : thing.Bottom), isAbove ? -90 : 90);
    }

    /// <param name="middle">Where the bubble lies.</param>
    /// <param name="aim">Where its pointer ends, as far as the bubble has an edge there.</param>
    private void Aim(Vector2 middle, Vector2 aim, float turn)
    {
        Box.Position = Box.PositionAt(middle);
        var (way, half) = (aim - middle, Box.ActualSize / 2);
        var reach = half + new Vector2(PointerLength / 2 - 1);
        var corner = half - new Vector2(shape.Body.Corner.TopLeft + PointerLength);
        var isBeside = turn is 0 or 180;
        pointer.Box.Position = isBeside
            ? new(MathF.CopySign(reach.X, way.X), 0)
            : new(Math.Clamp(way.X, -corner.X, corner.X), -MathF.CopySign(reach.Y, way.Y));
        pointer.Box.Turn = turn;
    }
}
