using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A picture of a branch, as if its root had neither scale nor turn.</summary>
/// <param name="Corner">Where the picture begins, in its own pixels, seen from the root's pivot.</param>
/// <param name="DeferredBranches">What is missing on it, since it is drawn above other things.</param>
/// <param name="HighestOrder">The highest order of a group that is on it.</param>
internal sealed record BranchSnapshot(
    SKImage Image,
    SKPoint Corner,
    IReadOnlyList<DeferredBranch> DeferredBranches,
    int HighestOrder
) : IDisposable
{
    /// <summary>None when there is nothing to see.</summary>
    public static BranchSnapshot? Take(SceneObject root, SKRect ink, float scale, int order)
    {
        var corner = new SKPoint(MathF.Floor(ink.Left * scale) - 1, MathF.Floor(ink.Top * scale) - 1);
        var (width, height) = (
            (int)(MathF.Ceiling(ink.Right * scale) + 1 - corner.X),
            (int)(MathF.Ceiling(ink.Bottom * scale) + 1 - corner.Y)
        );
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

    /// <summary>Whether the branch looks like this among things of an order.</summary>
    public bool IsValidFor(int order) =>
        order >= HighestOrder && DeferredBranches.All(tree => tree.Root.Group?.Order > order);

    public void Dispose() => Image.Dispose();
}
