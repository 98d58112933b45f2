using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Caches the look of its object, and of everything below it, as a bitmap until something changes. Moving the object
/// then costs next to nothing.
/// </summary>
public sealed class BitmapCache : Component
{
    /// <summary>
    /// Maximum size of a bitmap, as a multiple of the window's area. Above it, drawing only the visible part is faster.
    /// </summary>
    private const float MaxWindowAreas = 2;
    private const float MinScale = 0.01f;

    private BranchSnapshot? picture;
    private SKRect? ink;
    private bool? hasDeferredBranches;
    private float pictureScale;
    private (Vector2 Size, bool IsTiny) measured;
    private long changed = long.MinValue;
    private long changedBefore;

    /// <summary>
    /// Stretches the bitmap while the object itself is scaled, instead of redrawing it. This is less sharp, but as fast
    /// as moving the object.
    /// </summary>
    public bool IsStretched { get; init; }

    /// <summary>
    /// The area that the object and everything below it draw to, in the drawing coordinates of the object.
    /// </summary>
    internal SKRect VisualBounds
    {
        get
        {
            // Measure the area again if the object was resized, or has grown from a scale of almost 0, at which
            // measuring is inaccurate.
            var now = (Box.ActualSize, Math.Abs(Box.ToCanvasMatrix.M11) < MinScale);
            if (measured != now)
            {
                Drop();
                measured = now;
            }

            return ink ??= Painter.VisualBoundsOf(Object);
        }
    }

    /// <summary>
    /// Whether anything below the object may be drawn above other objects, because it has a higher
    /// <see cref="Group.Order"/>. It can be visible even if the rest of the object isn't.
    /// </summary>
    internal bool HasDeferredBranches =>
        hasDeferredBranches ??= Object
            .Children.SelectMany(static child => child.FindAll<Group>())
            .Any(static group => group.Order > 0);

    /// <summary>
    /// Whether the object or anything below it uses a <see cref="Stencil"/>. It may mask objects elsewhere, or be
    /// masked by them, so it can't be drawn separately.
    /// </summary>
    private bool UsesStencils => Object.FindAll<Graphic>().Any(static graphic => graphic.Stencil != null);

    /// <summary>Discards the bitmap because the object or anything below it looks different.</summary>
    internal void Invalidate()
    {
        if (changed != Frame.Count)
        {
            changedBefore = changed;
            changed = Frame.Count;
        }

        Drop();
    }

    /// <summary>
    /// Returns the cached bitmap for the drawing pass of the given <see cref="Group.Order"/>. Null if the object must
    /// be drawn directly, because it keeps changing, is rotated, scaled or huge, or uses a <see cref="Stencil"/>.
    /// </summary>
    internal BranchSnapshot? Find(Matrix3x2 matrix, int order)
    {
        var isUpright = matrix.M12 == 0 && matrix.M21 == 0 && matrix.M11 == matrix.M22;
        if (!isUpright || (Box.ZoomedScale != Vector2.One && !IsStretched))
        {
            return null;
        }

        var scale = matrix.M11 / Box.ZoomedScale.X;
        if (Math.Abs(pictureScale - scale) > 0.0001f * scale)
        {
            if (pictureScale != 0)
            {
                Invalidate();
            }

            pictureScale = scale;
        }

        var bounds = VisualBounds;
        if (picture?.IsValidFor(order) != true)
        {
            // An object that also changed in the previous frame is probably being animated. Caching it would only cost
            // time.
            var isAnimating = changed == Frame.Count && changedBefore == Frame.Count - 1;
            var window = Object.Stage!.PixelSize;
            var isHuge =
                bounds.Width * bounds.Height * pictureScale * pictureScale > MaxWindowAreas * window.X * window.Y;
            DropPicture();
            picture =
                isAnimating || isHuge || UsesStencils ? null : BranchSnapshot.Take(Object, bounds, pictureScale, order);
        }

        return picture;
    }

    /// <summary>Frees the bitmap, for example while the object isn't visible.</summary>
    internal void DropPicture()
    {
        picture?.Dispose();
        picture = null;
    }

    protected override void OnDisabled() => Drop();

    private void Drop()
    {
        DropPicture();
        ink = null;
        hasDeferredBranches = null;
    }
}
