namespace Lexora.Kit;

/// <summary>A picture on a disc of paper that stands half above its card.</summary>
public static class Emblem
{
    private const float Radius = 132;

    /// <summary>For a child of the card.</summary>
    /// <param name="hasRays">For good news.</param>
    public static SceneObject Build(string picture, SKColor tint, SKColor? ink = null, bool hasRays = false)
    {
        var emblem = new SceneObject("Emblem")
        {
            Box.Square(2 * Radius, Anchor.Top with { Pivot = new(0.5f) }, 0, -6),
            new SceneObject("Paper") { Box.Stretch(bottom: -9), new Shape(Bodies.Flat(Palette.Paper) with { Depth = 9, Side = Palette.ClaySide }) },
            new SceneObject("Disc") { Box.Square(220), new Shape(Bodies.Flat(tint)) },
            new SceneObject("Picture") { Box.Square(150), new Picture(picture, ink ?? Palette.Ink) },
        };
        if (hasRays)
        {
            var rays = new SceneObject("Rays") { new Rays { Radius = Radius, Count = 7, Sweep = 150 } };
            emblem.Add(rays);
            rays.MoveToBack();
        }

        return emblem;
    }
}
