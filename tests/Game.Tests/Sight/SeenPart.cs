namespace Lexora.Game.Tests.Sight;

/// <summary>Something drawn on the screen, as the player sees it.</summary>
/// <param name="Graphic">What draws it.</param>
/// <param name="Alpha">How much of it can be seen through all that fades, 0 to 1.</param>
/// <param name="Clip">The window or the mask in which it lies.</param>
internal readonly record struct SeenPart(Graphic Graphic, float Alpha, SKRect Clip)
{
    private static readonly List<SeenPart> Parts = new(1000);

    /// <summary>The object, its parent and so on up to the root.</summary>
    public static IEnumerable<SceneObject> Above(SceneObject thing)
    {
        for (var above = thing; above != null; above = above.Parent)
        {
            yield return above;
        }
    }

    /// <summary>How much of its light the dimmers take from the game, or from a thing on it.</summary>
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

    /// <summary>All that is drawn, in the order in which it is. The list is used again for the next look.</summary>
    /// <param name="speakers">Gets what says something: popups and bubbles.</param>
    public static List<SeenPart> On(Stage stage, ICollection<Component>? speakers = null)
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

            for (var place = start; place < parts.Count; place++)
            {
                parts[place] = parts[place] with { Alpha = alpha };
            }

            if (mask is { CutsOut: false })
            {
                clip = SKRect.Intersect(clip, tree.Box.CanvasRect);
            }

            // Whoever counts them by index isn't disturbed by a list that is built while it is read.
            foreach (var child in tree.Children)
            {
                Walk(child, order, alpha, clip);
            }
        }
    }
}
