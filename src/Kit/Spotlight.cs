namespace Lexora.Kit;

/// <summary>Darkens the screen except for some objects, and marks the most important of them with a glow.</summary>
public sealed class Spotlight : Component
{
    private const float Gap = 3;

    /// <summary>Width and height of the dark area, which is larger than any window.</summary>
    private const float Everywhere = 8000;

    /// <summary>Nested holes for the badges. They also cut out the glows, which don't cover the badges then.</summary>
    private readonly List<SceneObject> badges = [];

    /// <summary>Nested holes for the objects.</summary>
    private readonly List<SceneObject> holes = [];
    private readonly List<SceneObject> glows = [];

    /// <param name="count">Maximum number of objects to leave bright.</param>
    /// <param name="glowing">Number of objects to mark with a glow, starting with the first one.</param>
    /// <param name="isDark">Whether to darken the screen. Otherwise only the glow is shown.</param>
    public static SceneObject Build(int count, int glowing, bool isDark = true)
    {
        var light = new Spotlight();
        var root = new SceneObject("Light") { light };
        var behindBadges = AddHoles(root, light.badges);
        var outside = AddHoles(behindBadges, light.holes);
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
            var ring = new SceneObject("Ring") { Box.Square(0), new TargetGlow() };
            behindBadges.Add(ring);
            light.glows.Add(ring);
        }

        return root;

        SceneObject AddHoles(SceneObject parent, List<SceneObject> holes)
        {
            for (var number = 0; number < count; number++)
            {
                var hole = new SceneObject("Hole")
                {
                    Box.Square(0),
                    new Mask { CutsOut = true },
                };
                parent.Add(hole);
                holes.Add(parent = hole);
            }

            return parent;
        }
    }

    /// <summary>Sets the areas of the canvas that stay bright.</summary>
    public void Highlight(params ReadOnlySpan<Cutout> targets)
    {
        // Set the outer holes first, because each one moves what it contains.
        for (var number = 0; number < badges.Count; number++)
        {
            var badge = number < targets.Length ? targets[number].Badge : SKRect.Empty;
            badges[number].Get<Mask>()!.CornerRadius = badge.Height / 2;
            Frame(badges[number], badge, 0);
        }

        for (var number = 0; number < holes.Count; number++)
        {
            var target = number < targets.Length ? targets[number] : default;
            var gap = number < glows.Count ? Gap : 0;
            holes[number].Get<Mask>()!.CornerRadius = target.Corner + gap;
            Frame(holes[number], target.Area, gap);
            if (number < glows.Count)
            {
                glows[number].Get<TargetGlow>()!.CornerRadius = target.Corner + gap;
                Frame(glows[number], target.Area, gap);
                glows[number].Active = target.Area.Width > 0;
            }
        }

        static void Frame(SceneObject frame, SKRect target, float gap)
        {
            frame.Box.Size =
                target.Width <= 0 ? Vector2.Zero : new Vector2(target.Width, target.Height) + new Vector2(2 * gap);
            frame.Box.Position = frame.Box.PositionAt(new(target.MidX, target.MidY));
        }
    }
}
