/*
 * Clips a graphic to the area its stencil allows, draws it, then adds its outline to a layer if
 * asked. Marks affect only later calls, so drawing order matters. Paths are kept in pixels, so
 * graphics with different matrices can share layers.
 */
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>The marked areas of all <see cref="Stencil"/> layers in the current frame, in pixels.</summary>
internal sealed class StencilLayers
{
    private static readonly SKPath Nothing = new();
    private static readonly SKPath Everything = new() { FillType = SKPathFillType.InverseWinding };

    private readonly Dictionary<int, SKPath> layers = [];

    public void Draw(Graphic graphic, Stencil stencil, SKCanvas canvas, SKRect box)
    {
        var matrix = canvas.TotalMatrix;
        using var area = AreaOf(stencil);
        if (!stencil.IsHidden)
        {
            canvas.Save();
            // The area is already in pixels, so the matrix must not apply to the clip.
            canvas.ResetMatrix();
            canvas.ClipPath(area, antialias: true);
            canvas.SetMatrix(matrix);
            graphic.DrawOrDisable(canvas, box);
            canvas.Restore();
        }

        if (stencil.Marks is { } marked)
        {
            using var round = graphic.Outline(box);
            using var builder = new SKPathBuilder();
            builder.AddRoundRect(round);
            using var outline = builder.Detach();
            outline.Transform(matrix);
            using var mark = outline.Op(area, SKPathOp.Intersect);
            layers[marked] = Layer(marked).Op(mark, SKPathOp.Union);
        }
    }

    /// <summary>The area in which the graphic is visible.</summary>
    private SKPath AreaOf(Stencil stencil)
    {
        var area = stencil.Within is { } within ? Layer(within) : Everything;
        // Op returns a new path, so Draw can dispose it without harming a stored layer.
        return area.Op(stencil.Outside is { } outside ? Layer(outside) : Nothing, SKPathOp.Difference);
    }

    /// <summary>
    /// An unmarked layer is empty: Within hides the whole graphic, Outside cuts nothing.
    /// </summary>
    private SKPath Layer(int number) => layers.GetValueOrDefault(number, Nothing);
}
