namespace Lexora.Kit;

/// <summary>Darkens the screen except for some objects, and marks the most important of them with a glow.</summary>
public sealed class Spotlight : Component
{
    private const float Gap = 3;

    /// <summary>Width and height of the dark area, which is larger than any window.</summary>
    private const float Everywhere = 8000;

    private readonly List<SceneObject> holes = [];
    private readonly List<SceneObject> glows = [];

    /// <param name="count">Maximum number of objects to leave bright.</param>
    /// <param name="glowing">Number of objects to mark with a glow, starting with the first one.</param>
    /// <param name="isDark">Whether to darken the screen. Otherwise only the glow is shown.</param>
    public static SceneObject Build(int count, int glowing, float corner = 48, bool isDark = true)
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
                    new Shape(Bodies.Flat(Palette.Dim, 0)) { BlocksPointer = true },
                }
            );
        }

        for (var number = 0; number < glowing; number++)
        {
            var ring = new SceneObject("Ring")
            {
                Box.Square(0),
                new TargetGlow { CornerRadius = corner + Gap },
            };
            root.Add(ring);
            light.glows.Add(ring);
        }

        return root;
    }

    /// <summary>Returns the area of an object on the canvas, including its badges.</summary>
    public static SKRect PlaceOf(SceneObject target) =>
        target
            .FindAll<Pill>()
            .Aggregate(target.Box.CanvasRect, static (all, badge) => SKRect.Union(all, badge.Box.CanvasRect));

    /// <summary>Sets the areas of the canvas that stay bright.</summary>
    public void Highlight(params ReadOnlySpan<SKRect> targets)
    {
        for (var number = 0; number < holes.Count; number++)
        {
            var target = number < targets.Length ? targets[number] : SKRect.Empty;
            var gap = number < glows.Count ? Gap : 0;
            Frame(holes[number], target, gap);
            if (number < glows.Count)
            {
                Frame(glows[number], target, gap);
                glows[number].Active = !target.IsEmpty;
            }
        }

        static void Frame(SceneObject frame, SKRect target, float gap)
        {
            frame.Box.Size = target.IsEmpty
                ? Vector2.Zero
                : new Vector2(target.Width, target.Height) + new Vector2(2 * gap);
            frame.Box.Position = frame.Box.PositionAt(new(target.MidX, target.MidY));
        }
    }
}
