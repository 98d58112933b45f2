using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Keeps the look of its object, with all below it, as a picture for as long as nothing in it changes. Moving it then
/// costs next to nothing.
/// </summary>
public sealed class KeptPicture : Component
{
    /// <summary>More windows than this are no longer quicker to keep than to draw the part that is seen.</summary>
    private const float MostWindows = 2;
    private const float LeastScale = 0.01f;

    private Photograph? picture;
    private SKRect? ink;
    private bool? holdsLifted;
    private float pictureScale;
    private (Vector2 Size, bool IsTiny) measured;
    private long changed = long.MinValue;
    private long changedBefore;

    /// <summary>Stretches the picture while the object itself is scaled, in place of drawing everything anew: softer, but as quick as a move.</summary>
    public bool IsStretched { get; init; }

    /// <summary>How far the ink of the branch reaches, in the drawing frame of its root.</summary>
    internal SKRect Ink
    {
        get
        {
            // What is scaled down to next to nothing can't be measured well: it is looked at again when it has grown.
            var now = (Box.ActualSize, Math.Abs(Box.ToCanvasMatrix.M11) < LeastScale);
            if (measured != now)
            {
                Drop();
                measured = now;
            }

            return ink ??= Painter.InkOf(Object);
        }
    }

    /// <summary>Whether something in the branch may be drawn above other things, even where the branch itself can't be seen.</summary>
    internal bool HoldsLifted =>
        holdsLifted ??= Object
            .Children.SelectMany(static child => child.FindAll<Group>())
            .Any(static group => group.Order > 0);

    /// <summary>Whether masks reach out of the branch or into it, so that it has no look of its own.</summary>
    private bool IsTiedToOthers => Object.FindAll<Graphic>().Any(static graphic => graphic.Stencil != null);

    /// <summary>Something in the branch looks different now.</summary>
    internal void Forget()
    {
        if (changed != Frame.Count)
        {
            (changedBefore, changed) = (changed, Frame.Count);
        }

        Drop();
    }

    /// <summary>The picture as it looks among things of an order; none when the branch has to be drawn anew, since it changes, is turned or scaled.</summary>
    internal Photograph? Find(Matrix3x2 matrix, int order)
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
                Forget();
            }

            pictureScale = scale;
        }

        var seen = Ink;
        if (picture?.Serves(order) != true)
        {
            // What changed in the last frame too is probably moving inside: keeping it would only cost more.
            var isRestless = changed == Frame.Count && changedBefore == Frame.Count - 1;
            var window = Object.Stage!.PixelSize;
            var isHuge = seen.Width * seen.Height * pictureScale * pictureScale > MostWindows * window.X * window.Y;
            DropPicture();
            picture =
                isRestless || isHuge || IsTiedToOthers ? null : Photograph.Take(Object, seen, pictureScale, order);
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
        (ink, holdsLifted) = (null, null);
    }
}
