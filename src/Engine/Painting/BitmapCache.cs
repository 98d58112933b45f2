using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Keeps the look of its object, with all below it, as a picture for as long as nothing in it changes. Moving it then
/// costs next to nothing.
/// </summary>
public sealed class BitmapCache : Component
{
    /// <summary>More windows than this are no longer quicker to keep than to draw the part that is seen.</summary>
    private const float MaxWindowAreas = 2;
    private const float MinScale = 0.01f;

    private BranchSnapshot? picture;
    private SKRect? ink;
    private bool? hasDeferredBranches;
    private float pictureScale;
    private (Vector2 Size, bool IsTiny) measured;
    private long changed = long.MinValue;
    private long changedBefore;

    /// <summary>Stretches the picture while the object itself is scaled, in place of drawing everything anew: softer, but as quick as a move.</summary>
    public bool IsStretched { get; init; }

    /// <summary>How far the ink of the branch reaches, in the drawing frame of its root.</summary>
    internal SKRect VisualBounds
    {
        get
        {
            // What is scaled down to next to nothing can't be measured well: it is looked at again when it has grown.
            var now = (Box.ActualSize, Math.Abs(Box.ToCanvasMatrix.M11) < MinScale);
            if (measured != now)
            {
                Drop();
                measured = now;
            }

            return ink ??= Painter.VisualBoundsOf(Object);
        }
    }

    /// <summary>Whether something in the branch may be drawn above other things, even where the branch itself can't be seen.</summary>
    internal bool HasDeferredBranches =>
        hasDeferredBranches ??= Object
            .Children.SelectMany(static child => child.FindAll<Group>())
            .Any(static group => group.Order > 0);

    /// <summary>Whether masks reach out of the branch or into it, so that it has no look of its own.</summary>
    private bool UsesStencils => Object.FindAll<Graphic>().Any(static graphic => graphic.Stencil != null);

    /// <summary>Something in the branch looks different now.</summary>
    internal void Invalidate()
    {
        if (changed != Frame.Count)
        {
            (changedBefore, changed) = (changed, Frame.Count);
        }

        Drop();
    }

    /// <summary>The picture as it looks among things of an order; none when the branch has to be drawn anew, since it changes, is turned or scaled.</summary>
    internal BranchSnapshot? Find(Matrix3x2 matrix, int order)
    {
        var isUpright = matrix.M12 == 0 && matrix.M21 == 0 && matrix.M11 == matrix.M22;
        if (!isUpright || (Box.Scale != Vector2.One && !IsStretched))
        {
            return null;
        }

        var scale = matrix.M11 / Box.Scale.X;
        if (Math.Abs(pictureScale - scale) > 0.0001f * scale)
        {
            if (pictureScale != 0)
            {
                Invalidate();
            }

            pictureScale = scale;
        }

        var seen = VisualBounds;
        if (picture?.IsValidFor(order) != true)
        {
            // What changed in the last frame too is probably moving inside: keeping it would only cost more.
            var isRestless = changed == Frame.Count && changedBefore == Frame.Count - 1;
            var window = Object.Stage!.PixelSize;
            var isHuge = seen.Width * seen.Height * pictureScale * pictureScale > MaxWindowAreas * window.X * window.Y;
            DropPicture();
            picture =
                isRestless || isHuge || UsesStencils ? null : BranchSnapshot.Take(Object, seen, pictureScale, order);
        }

        return picture;
    }

    /// <summary>The branch can't be seen at present.</summary>
    internal void DropPicture()
    {
        picture?.Dispose();
        picture = null;
    }

    protected override void OnDisabled() => Drop();

    private void Drop()
    {
        DropPicture();
        (ink, hasDeferredBranches) = (null, null);
    }
}
