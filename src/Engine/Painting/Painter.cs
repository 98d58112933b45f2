using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Draws the tree of a stage, or one branch of it, onto a canvas.</summary>
public sealed class Painter
{
    private readonly Stage stage;
    private readonly List<SceneObject> raised = [];
    private readonly StencilLayers layers = new();
    private SKCanvas canvas = null!;
    private Matrix3x2 toDevice;
    private int order;

    internal Painter(Stage stage) => this.stage = stage;

    /// <summary>Draws the whole window.</summary>
    public void Draw(SKCanvas target)
    {
        canvas = target;
        var scale = stage.PixelScale;
        var visible = stage.VisibleRect;
        toDevice = Matrix3x2.CreateTranslation(-visible.Left, -visible.Top) * Matrix3x2.CreateScale(scale);
        DrawTree(stage.Root);
        while (raised.Count > 0)
        {
            var next = raised.MinBy(static sceneObject => sceneObject.Group!.Order)!;
            raised.Remove(next);
            order = next.Group!.Order;
            DrawTree(next);
        }

        canvas.ResetMatrix();
    }

    /// <summary>A picture of a branch, as if its root had neither scale nor turn. None when there is nothing to see.</summary>
    /// <param name="corner">Where the picture begins, in its own pixels, seen from the root's pivot.</param>
    internal static SKImage? Photograph(SceneObject root, float scale, out SKPoint corner)
    {
        var ink = InkOf(root);
        corner = new(MathF.Floor(ink.Left * scale) - 1, MathF.Floor(ink.Top * scale) - 1);
        var (width, height) = ((int)(MathF.Ceiling(ink.Right * scale) + 1 - corner.X), (int)(MathF.Ceiling(ink.Bottom * scale) + 1 - corner.Y));
        if (ink.IsEmpty || width <= 0 || height <= 0)
        {
            return null;
        }

        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        if (surface == null)
        {
            return null;
        }

        surface.Canvas.Clear();
        DrawBranch(root, surface.Canvas, Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(-corner.X, -corner.Y));
        return surface.Snapshot();
    }

    private static void DrawBranch(SceneObject root, SKCanvas target, Matrix3x2 rootToDevice)
    {
        Matrix3x2.Invert(root.Box.ToCanvasMatrix, out var fromCanvas);
        new Painter(root.Stage!) { canvas = target, toDevice = fromCanvas * rootToDevice, order = int.MaxValue }.DrawContent(root);
    }

    private void DrawTree(SceneObject sceneObject)
    {
        if (!sceneObject.Active)
        {
            return;
        }

        var group = sceneObject.Group;
        if (group != null)
        {
            if (group.Alpha <= 0)
            {
                return;
            }

            if (group.Order > order)
            {
                raised.Add(sceneObject);
                return;
            }
        }

        var alpha = group?.Alpha ?? 1;
        var matrix = sceneObject.Box.ToCanvasMatrix * toDevice;
        if (sceneObject.Kept is { } kept && kept.Draw(canvas, matrix, alpha))
        {
            return;
        }

        if (alpha >= 1)
        {
            DrawContent(sceneObject);
            return;
        }

        // Parts that lie on each other must not shine through each other while they fade together.
        canvas.SetMatrix(ToSkia(matrix));
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(alpha * 255)) };
        canvas.SaveLayer(InkOf(sceneObject), paint);
        DrawContent(sceneObject);
        canvas.Restore();
    }

    private void DrawContent(SceneObject sceneObject)
    {
        var box = sceneObject.Box;
        var matrix = box.ToCanvasMatrix * toDevice;
        var isSet = false;
        Mask? mask = null;
        foreach (var component in sceneObject.Components)
        {
            if (component is Graphic { IsAwake: true } graphic)
            {
                if (!isSet)
                {
                    canvas.SetMatrix(ToSkia(matrix));
                    isSet = true;
                }

                if (graphic.Stencil is { } stencil)
                {
                    layers.Draw(graphic, stencil, canvas, box.DrawingRect);
                }
                else
                {
                    graphic.DrawIfItCan(canvas, box.DrawingRect);
                }
            }

            mask = component as Mask ?? mask;
        }

        if (mask != null)
        {
            canvas.Save();
            canvas.SetMatrix(ToSkia(matrix));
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

    /// <summary>The ink of a branch in the drawing frame of its root.</summary>
    internal static SKRect InkOf(SceneObject root)
    {
        Matrix3x2.Invert(root.Box.ToCanvasMatrix, out var fromCanvas);
        var ink = SKRect.Empty;
        AddInk(root, fromCanvas, ref ink);
        return ink;
    }

    private static void AddInk(SceneObject sceneObject, Matrix3x2 toRoot, ref SKRect ink)
    {
        foreach (var component in sceneObject.Components)
        {
            if (component is Graphic { IsAwake: true } graphic)
            {
                var own = ToSkia(sceneObject.Box.ToCanvasMatrix * toRoot).MapRect(graphic.InkIfItCan(sceneObject.Box.DrawingRect));
                ink = ink.IsEmpty ? own : SKRect.Union(ink, own);
            }
        }

        foreach (var child in sceneObject.Children)
        {
            if (child.Active && child.Group is not { Alpha: <= 0 })
            {
                AddInk(child, toRoot, ref ink);
            }
        }
    }

    internal static SKMatrix ToSkia(Matrix3x2 matrix) =>
        new(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1);
}
