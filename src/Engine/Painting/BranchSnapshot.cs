using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A bitmap of an object and everything below it, without the object's own scale and rotation.</summary>
/// <param name="Corner">Upper left corner of the bitmap relative to the object's pivot, in pixels.</param>
/// <param name="DeferredBranches">
/// Objects that aren't in the bitmap because they are drawn later, above other objects.
/// </param>
/// <param name="HighestOrder">The highest <see cref="Group.Order"/> in the bitmap.</param>
internal sealed record BranchSnapshot(
    SKImage Image,
    SKPoint Corner,
    IReadOnlyList<DeferredBranch> DeferredBranches,
    int HighestOrder
) : IDisposable
{
    /// <summary>Draws an object and everything below it to a bitmap. Returns null if nothing is visible.</summary>
    public static BranchSnapshot? Take(SceneObject root, SKRect ink, float scale, int order)
    {
        var corner = new SKPoint(MathF.Floor(ink.Left * scale) - 1, MathF.Floor(ink.Top * scale) - 1);
        var width = (int)(MathF.Ceiling(ink.Right * scale) + 1 - corner.X);
        var height = (int)(MathF.Ceiling(ink.Bottom * scale) + 1 - corner.Y);
        if (ink.Width <= 0 || ink.Height <= 0)
        {
            return null;
        }

        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        if (surface == null)
        {
            return null;
        }

        surface.Canvas.Clear();
        var toPicture = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(-corner.X, -corner.Y);
        var painter = Painter.DrawBranch(root, surface.Canvas, toPicture, order);
        return new(surface.Snapshot(), corner, painter.DeferredBranches, painter.HighestOrder);
    }

    /// <summary>
    /// Whether the bitmap can be used in the drawing pass of the given <see cref="Group.Order"/>: it must contain all
    /// groups up to this order, and none above it.
    /// </summary>
    public bool IsValidFor(int order) =>
        order >= HighestOrder && DeferredBranches.All(tree => tree.Root.Group?.Order > order);

    public void Dispose() => Image.Dispose();
}
