namespace Lexora.Game.Tests.Sight;

/// <summary>A graphic with its effective opacity and clipping area.</summary>
/// <param name="Graphic">The graphic.</param>
/// <param name="Alpha">The opacity including all parent groups, from 0 to 1.</param>
/// <param name="Clip">The visible area, limited by masks and the window.</param>
internal readonly record struct VisibleGraphic(Graphic Graphic, float Alpha, SKRect Clip)
{
    private static readonly List<VisibleGraphic> Parts = new(1000);

    /// <summary>The object and all its ancestors up to the root.</summary>
    public static IEnumerable<SceneObject> Above(SceneObject thing)
    {
        for (var above = thing; above != null; above = above.Parent)
        {
            yield return above;
        }
    }

    /// <summary>The combined opacity of all dimmers, or of those in front of an object.</summary>
    public static float Darkness(Stage stage, SceneObject? thing = null)
    {
        var parts = On(stage);
        return 1
            - parts
                .Skip(parts.FindLastIndex(part => Above(part.Graphic.Object).Contains(thing)) + 1)
                .Where(part =>
                    part.Graphic is Shape { Body.CornerRadius.TopLeft: 0 }
                    && part.Graphic.Box.CanvasRect.Contains(stage.VisibleRect)
                )
                .Aggregate(1f, static (light, dim) =>
                    light * (1 - (dim.Alpha * ((Shape)dim.Graphic).Body.Fill.From.Alpha / 255f))
                );
    }

    /// <summary>All visible graphics in drawing order. The list is reused by the next call.</summary>
    /// <param name="speakers">List to which all popups and speech bubbles are added.</param>
    public static List<VisibleGraphic> On(Stage stage, ICollection<Component>? speakers = null)
    {
        var parts = Parts;
        parts.Clear();
        var raised = new List<(SceneObject Tree, int Order, float Alpha)>();
        Walk(stage.Root, 0, 1, stage.VisibleRect);
        while (raised.Count > 0)
        {
            var next = raised.MinBy(static tree => tree.Order);
            raised.Remove(next);
            Walk(next.Tree, next.Order, next.Alpha, stage.VisibleRect);
        }

        return parts;

        void Walk(SceneObject tree, int order, float alpha, SKRect clip)
        {
            if (!tree.Active)
            {
                return;
            }

            Mask? mask = null;
            var start = parts.Count;
            foreach (var component in tree.Components)
            {
                switch (component)
                {
                    case Group group when group.Order > order:
                        parts.RemoveRange(start, parts.Count - start);
                        raised.Add((tree, group.Order, alpha));
                        return;
                    case Group group:
                        alpha *= group.Alpha;
                        break;
                    case Graphic { IsActiveAndEnabled: true } graphic:
                        parts.Add(new(graphic, alpha, clip));
                        break;
                    case PopUp or Bubble:
                        speakers?.Add(component);
                        break;
                    case Mask found:
                        mask = found;
                        break;
                }
            }

            if (alpha <= 0)
            {
                parts.RemoveRange(start, parts.Count - start);
                return;
            }

            for (var index = start; index < parts.Count; index++)
            {
                parts[index] = parts[index] with { Alpha = alpha };
            }

            if (mask is { CutsOut: false })
            {
                clip = SKRect.Intersect(clip, tree.Box.CanvasRect);
            }

            foreach (var child in tree.Children)
            {
                Walk(child, order, alpha, clip);
            }
        }
    }
}
