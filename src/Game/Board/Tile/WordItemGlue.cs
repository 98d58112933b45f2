using static Lexora.Engine.Condition;

namespace Lexora.Gameplay;

/// <summary>The golden seams between glued tiles. Each of two glued tiles draws its half of the seam.</summary>
public sealed class WordItemGlue : Component
{
    /// <summary>Distance from the edge of a tile to the middle of the gap next to it.</summary>
    internal const float HalfGap = 6;

    private const string Drag = "Drag";
    private const string Linked = "Linked";
    private const string Instant = "Instant";
    private const float Width = 20;
    private const float EndInset = 28;

    /// <summary>Overlap of the two halves of a seam, so that rounding leaves no gap between them.</summary>
    private const float Overlap = 1.5f;

    private static readonly AnimationStateMachine Seam = new()
    {
        Bools = [Drag, Linked, Instant],
        SkipParameter = Instant,
        States =
        [
            new("None") { Clip = new(0) { Track.Scale(0, 0) } },
            new("Joins")
            {
                When = { If(Linked) },
                From = ["None", "Parts"],
                Clip = new(0.25f) { Track.Scale(0, 1) },
                Next = "Joined",
            },
            new("Joined")
            {
                When = { { IfNot(Drag), If(Linked) } },
                From = ["Stretched"],
                Blend = 0.1f,
            },
            new("Stretched")
            {
                When = { { If(Drag), If(Linked) } },
                Clip = new(0.12f) { Track.Scale(1, 1.12f) },
            },
            new("Parts")
            {
                When = { IfNot(Linked) },
                From = ["Joins", "Joined", "Stretched"],
                Clip = new(0.2f) { Track.Scale(1, 0) },
                Next = "None",
            },
        ],
    };

    private readonly Dictionary<GluedDirection, Animator> seams = [];
    private List<GluedDirection> _currentGluedDirections = [];

    /// <summary>Adds or removes glue. Returns whether the tile has more glued sides than before.</summary>
    /// <param name="updatedLinks">The sides that changed.</param>
    public bool Link(
        bool isLinked,
        List<GluedDirection> directions,
        out List<GluedDirection> updatedLinks,
        bool instant
    ) => InitGluedDirections(directions, isLinked, out updatedLinks, instant);

    public bool InitGluedDirections(
        List<GluedDirection> directions,
        bool linked,
        out List<GluedDirection> updatedLinks,
        bool instant
    )
    {
        var previous = _currentGluedDirections;
        updatedLinks = [.. previous.Except(directions), .. directions.Except(previous)];
        _currentGluedDirections = linked ? directions : [];
        foreach (var side in previous.Union(_currentGluedDirections))
        {
            var seam = SeamAt(side);
            seam.Set(Instant, instant);
            seam.Set(Linked, _currentGluedDirections.Contains(side));
        }

        Object.Parent!.Get<TileFace>()!.Join(_currentGluedDirections, instant);
        var isMore = previous.Count < directions.Count;
        if (updatedLinks.Count > 0 && !instant)
        {
            AudioService.PlaySFX(isMore ? "glue_tiles" : "unglue_tiles");
            HapticsManager.Instance.PlayLightImpact();
        }

        return isMore;
    }

    public void SetDragAnimation(bool isDragging)
    {
        foreach (var seam in seams.Values)
        {
            seam.Set(Drag, isDragging);
        }
    }

    /// <summary>
    /// Returns the seam that glues this side of the tile. Seams are created on demand, because most tiles are never
    /// glued.
    /// </summary>
    private Animator SeamAt(GluedDirection side)
    {
        if (!seams.TryGetValue(side, out var seam))
        {
            Object.Add(Build(side, seams[side] = seam = new Animator(Seam)));
        }

        return seam;
    }

    private static SceneObject Build(GluedDirection side, Animator seam)
    {
        var outwards = side switch
        {
            GluedDirection.Up => Vector2.UnitY,
            GluedDirection.Down => -Vector2.UnitY,
            GluedDirection.Left => -Vector2.UnitX,
            _ => Vector2.UnitX,
        };
        var along = Vector2.One - Vector2.Abs(outwards);
        var edge = new Vector2(0.5f) + outwards / 2;
        var half = Width / 2 + Overlap;
        return new($"{side}")
        {
            new Box
            {
                Anchor = new(edge - along / 2, edge + along / 2, new(0.5f)),
                Size = Vector2.Abs(outwards) * half - along * 2 * EndInset,
                Position = outwards * (HalfGap + Overlap - half / 2),
            },
            new Mask(),
            new SceneObject("Gold")
            {
                new Box { Size = Vector2.Abs(outwards) * (Width - half), Position = outwards * (half / 2 - Overlap) },
                new GlueSeam(),
                seam,
            },
        };
    }
}
