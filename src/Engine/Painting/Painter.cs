using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Draws all objects of a stage, or a single object and everything below it, to a canvas.</summary>
public sealed class Painter
{
    private readonly Stage stage;
    private readonly List<DeferredBranch> deferredBranches = [];
    private readonly StencilLayers layers = new();
    private SKCanvas canvas = null!;
    private Matrix3x2 toDevice;
    private int order;
    private float fade = 1;

    internal Painter(Stage stage) => this.stage = stage;

    /// <summary>
    /// Objects that are skipped at first, because their <see cref="Group.Order"/> is higher than that of the others.
    /// They are drawn later, on top of the others.
    /// </summary>
    internal IReadOnlyList<DeferredBranch> DeferredBranches => deferredBranches;

    private bool IsCovered => order < stage.MinVisibleOrder;

    /// <summary>
    /// The highest <see cref="Group.Order"/> of the groups drawn so far, except for <see cref="DeferredBranches"/>.
    /// </summary>
    internal int HighestOrder { get; private set; } = int.MinValue;

    /// <summary>Draws the whole window.</summary>
    public void Draw(SKCanvas target)
    {
        canvas = target;
        var scale = stage.PixelScale;
        var visible = stage.VisibleRect;
        toDevice = Matrix3x2.CreateTranslation(-visible.Left, -visible.Top) * Matrix3x2.CreateScale(scale);
        DrawTree(stage.Root);
        while (deferredBranches.Count > 0)
        {
            var next = deferredBranches.MinBy(static tree => tree.Root.Group!.Order);
            deferredBranches.Remove(next);
            order = next.Root.Group!.Order;
            fade = next.Fade;
            DrawFaded(next.Root, next.Fade * next.Root.Group.Alpha);
        }

        canvas.ResetMatrix();
    }

    /// <summary>
    /// Draws an object and everything below it, except for groups whose <see cref="Group.Order"/> is above the given
    /// one.
    /// </summary>
    internal static Painter DrawBranch(SceneObject root, SKCanvas target, Matrix3x2 rootToDevice, int order)
    {
        Matrix3x2.Invert(root.Box.ToCanvasMatrix, out var fromCanvas);
        var painter = new Painter(root.Stage!)
        {
            canvas = target,
            toDevice = fromCanvas * rootToDevice,
            order = order,
        };
        painter.DrawContent(root);
        return painter;
    }

    /// <summary>
    /// The area that an object and everything below it draw to, in the drawing coordinates of the object.
    /// </summary>
    internal static SKRect VisualBoundsOf(SceneObject root)
    {
        Matrix3x2.Invert(root.Box.ToCanvasMatrix, out var fromCanvas);
        return VisualBoundsOf(root, fromCanvas);
    }

    internal static SKMatrix ToSkia(Matrix3x2 matrix) =>
        new(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1);

    /// <summary>Returns the smallest rectangle that contains two others. Empty ones are ignored.</summary>
    internal static SKRect Join(SKRect one, SKRect other) =>
        other.Width <= 0 || other.Height <= 0 ? one
        : one.IsEmpty ? other
        : SKRect.Union(one, other);

    /// <summary>
    /// Rounds a coordinate to a pixel. Halves are always rounded up, whatever the origin is. Otherwise an object in its
    /// parent's bitmap could be one pixel off from where it is drawn directly.
    /// </summary>
    private static float RoundToPixel(float position)
    {
        // Rounding errors can turn 2.5 into 2.4999, which must be rounded up as well.
        const float Tolerance = 0.01f;
        return MathF.Floor(position + 0.5f + Tolerance);
    }

    private static SKRect VisualBoundsOf(SceneObject sceneObject, Matrix3x2 toRoot)
    {
        var matrix = ToSkia(sceneObject.Box.ToCanvasMatrix * toRoot);
        var own = SKRect.Empty;
        var below = SKRect.Empty;
        foreach (var component in sceneObject.Components)
        {
            if (component is Graphic { IsActiveAndEnabled: true } graphic)
            {
                own = Join(own, matrix.MapRect(graphic.VisualBoundsOrDisable(sceneObject.Box.DrawingRect)));
            }
        }

        foreach (var child in sceneObject.Children)
        {
            if (CanBeSeen(child))
            {
                below = Join(
                    below,
                    child.BitmapCache is { } cache
                        ? ToSkia(child.Box.ToCanvasMatrix * toRoot).MapRect(cache.VisualBounds)
                        : VisualBoundsOf(child, toRoot)
                );
            }
        }

        return Join(
            own,
            sceneObject.Get<Mask>() is { CutsOut: false }
                ? SKRect.Intersect(below, matrix.MapRect(sceneObject.Box.DrawingRect))
                : below
        );
    }

    private static bool CanBeSeen(SceneObject sceneObject) =>
        sceneObject.Active
        && sceneObject.Group is not { Alpha: <= 0 }
        && sceneObject.Box.ToCanvasMatrix.GetDeterminant() != 0;

    private void DrawTree(SceneObject sceneObject)
    {
        if (!CanBeSeen(sceneObject))
        {
            return;
        }

        if (sceneObject.Group is not { } group)
        {
            DrawFaded(sceneObject, 1);
        }
        else if (group.Order > order)
        {
            deferredBranches.Add(new(sceneObject, fade));
        }
        else
        {
            HighestOrder = Math.Max(HighestOrder, group.Order);
            DrawFaded(sceneObject, group.Alpha);
        }
    }

    private void DrawFaded(SceneObject sceneObject, float alpha)
    {
        var outerFade = fade;
        fade *= sceneObject.Group?.Alpha ?? 1;
        var matrix = sceneObject.Box.ToCanvasMatrix * toDevice;
        var outerDevice = toDevice;
        if (sceneObject.BitmapCache is { } cache)
        {
            if (matrix.M12 == 0 && matrix.M21 == 0 && cache.Box.ZoomedScale == Vector2.One)
            {
                // Align the object to whole pixels to keep texts sharp. This also prevents a small jump when the object
                // is no longer drawn from its bitmap but directly, or the other way round.
                var position = new Vector2(RoundToPixel(matrix.M31), RoundToPixel(matrix.M32));
                toDevice *= Matrix3x2.CreateTranslation(position - matrix.Translation);
                matrix.Translation = position;
            }

            if (!TryDrawCached(cache, matrix, alpha))
            {
                DrawUncached(sceneObject, matrix, alpha);
            }
        }
        else
        {
            DrawUncached(sceneObject, matrix, alpha);
        }

        fade = outerFade;
        toDevice = outerDevice;
    }

    private void DrawUncached(SceneObject sceneObject, Matrix3x2 matrix, float alpha)
    {
        if (alpha >= 1 || IsCovered)
        {
            DrawContent(sceneObject);
            return;
        }

        // Fade overlapping parts as a whole, so that they don't shine through each other.
        canvas.SetMatrix(ToSkia(matrix));
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(alpha * 255)) };
        canvas.SaveLayer(VisualBoundsOf(sceneObject), paint);
        DrawContent(sceneObject);
        canvas.Restore();
    }

    private bool TryDrawCached(BitmapCache cache, Matrix3x2 matrix, float alpha)
    {
        if (IsCovered)
        {
            return !cache.HasDeferredBranches;
        }

        canvas.SetMatrix(ToSkia(matrix));
        if (!cache.HasDeferredBranches && canvas.QuickReject(cache.VisualBounds))
        {
            cache.DropPicture();
            return true;
        }

        if (cache.Find(matrix, order) is not { } picture)
        {
            return false;
        }

        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(Math.Min(1, alpha) * 255)) };
        if (cache.Box.ZoomedScale == Vector2.One)
        {
            canvas.ResetMatrix();
            canvas.DrawImage(
                picture.Image,
                matrix.M31 + picture.Corner.X,
                matrix.M32 + picture.Corner.Y,
                new SKSamplingOptions(),
                paint
            );
        }
        else
        {
            canvas.SetMatrix(
                SKMatrix.CreateScaleTranslation(
                    cache.Box.ZoomedScale.X,
                    cache.Box.ZoomedScale.Y,
                    matrix.M31,
                    matrix.M32
                )
            );
            canvas.DrawImage(
                picture.Image,
                picture.Corner.X,
                picture.Corner.Y,
                new SKSamplingOptions(SKFilterMode.Linear),
                paint
            );
        }

        HighestOrder = Math.Max(HighestOrder, picture.HighestOrder);
        foreach (var tree in picture.DeferredBranches)
        {
            deferredBranches.Add(tree with { Fade = fade * tree.Fade });
        }

        return true;
    }

    private void DrawContent(SceneObject sceneObject)
    {
        var box = sceneObject.Box;
        var matrix = ToSkia(box.ToCanvasMatrix * toDevice);
        var isMatrixSet = false;
        Mask? mask = null;
        foreach (var component in sceneObject.Components)
        {
            if (component is Graphic { IsActiveAndEnabled: true } graphic && !IsCovered)
            {
                if (!isMatrixSet)
                {
                    canvas.SetMatrix(matrix);
                    isMatrixSet = true;
                }

                if (graphic.Stencil is { } stencil)
                {
                    layers.Draw(graphic, stencil, canvas, box.DrawingRect);
                }
                else if (!canvas.QuickReject(graphic.VisualBoundsOrDisable(box.DrawingRect)))
                {
                    graphic.DrawOrDisable(canvas, box.DrawingRect);
                }
            }

            mask = component as Mask ?? mask;
        }

        if (mask != null)
        {
            canvas.Save();
            canvas.SetMatrix(matrix);
            mask.Clip(canvas, box.DrawingRect);
        }

        foreach (var child in sceneObject.Children)
        {
            DrawTree(child);
        }

        if (mask != null)
        {
            canvas.Restore();
        }
    }
}
