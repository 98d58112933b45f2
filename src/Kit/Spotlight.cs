namespace Lexora.Kit;

/// <summary>Darkens everything but a few things, and puts a ring around those that it is about.</summary>
public sealed class Spotlight : Component
{
    private const float Gap = 11;

    /// <summary>Larger than any window.</summary>
    private const float Everywhere = 8000;

    private readonly List<SceneObject> holes = [];
    private readonly List<SceneObject> rings = [];

    /// <param name="count">How many things it can leave bright.</param>
    /// <param name="ringed">How many of them, the first ones, are what it is about.</param>
    /// <param name="isDark">Off for rings alone.</param>
    public static SceneObject Build(int count, int ringed, float corner = 48, bool isDark = true)
    {
        var light = new Spotlight();
        var root = new SceneObject("Light") { light };
        var outside = root;
        for (var number = 0; number < count; number++)
        {
            var hole = new SceneObject("Hole")
            {
                Box.Square(0),
                new Mask { CornerRadius = corner, CutsOut = true },
            };
            outside.Add(hole);
            light.holes.Add(outside = hole);
        }

        if (isDark)
        {
            outside.Add(
                new SceneObject("Dim")
                {
                    Box.Square(Everywhere),
                    new Shape(Bodies.Flat(Palette.Dim, 0)) { StopsPointer = true },
                }
            );
        }

        for (var number = 0; number < ringed; number++)
        {
            var ring = new SceneObject("Ring")
            {
                Box.Square(0),
                new TargetGlow { CornerRadius = corner + Gap },
            };
            root.Add(ring);
            light.rings.Add(ring);
        }

        return root;
    }

    /// <summary>The place of a thing on the canvas, with the badges that stand out of it.</summary>
    public static SKRect PlaceOf(SceneObject thing) =>
        thing
            .FindAll<Pill>()
            .Aggregate(thing.Box.CanvasRect, static (all, badge) => SKRect.Union(all, badge.Box.CanvasRect));

    /// <summary>Leaves these places of the canvas bright, and no others.</summary>
    public void Highlight(params ReadOnlySpan<SKRect> things)
    {
        for (var number = 0; number < holes.Count; number++)
        {
            var thing = number < things.Length ? things[number] : SKRect.Empty;
            var gap = number < rings.Count ? Gap : 0;
            Frame(holes[number], thing, gap);
            if (number < rings.Count)
            {
                Frame(rings[number], thing, gap);
                rings[number].Active = !thing.IsEmpty;
            }
        }

        static void Frame(SceneObject frame, SKRect thing, float gap)
        {
            frame.Box.Size = thing.IsEmpty
                ? Vector2.Zero
                : new Vector2(thing.Width, thing.Height) + new Vector2(2 * gap);
            frame.Box.Position = frame.Box.PositionAt(new(thing.MidX, thing.MidY));
        }
    }
}
