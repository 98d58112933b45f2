using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Keeps the look of its object, with all below it, as a picture for as long as nothing in it changes. Moving it then
/// costs next to nothing.
/// </summary>
public sealed class KeptPicture : Component
{
    private SKImage? picture;
    private float pictureScale;
    private Vector2 pictureSize;
    private SKPoint corner;
    private long changed = long.MinValue;
    private long changedBefore;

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

    /// <summary>Draws the picture; false when the branch has to be drawn anew, since it changes, is turned or scaled.</summary>
    internal bool Draw(SKCanvas canvas, Matrix3x2 matrix, float alpha)
    {
        var isUpright = matrix.M12 == 0 && matrix.M21 == 0 && matrix.M11 == matrix.M22;
        if (!isUpright || Box.Scale != Vector2.One)
        {
            return false;
        }

        if (picture == null || pictureScale != matrix.M11 || pictureSize != Box.ActualSize)
        {
            // What changed in the last frame too is probably moving inside: keeping it would only cost more.
            var isRestless = changed == Frame.Count && changedBefore == Frame.Count - 1;
            if (isRestless || IsTiedToOthers || !Make(matrix.M11))
            {
                return false;
            }
        }

        // Whole pixels keep the words sharp.
        canvas.ResetMatrix();
        var (x, y) = (MathF.Round(matrix.M31) + corner.X, MathF.Round(matrix.M32) + corner.Y);
        if (alpha >= 1)
        {
            canvas.DrawImage(picture, x, y, new SKSamplingOptions());
        }
        else
        {
            using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(alpha * 255)) };
            canvas.DrawImage(picture, x, y, new SKSamplingOptions(), paint);
        }

        return true;
    }

    protected override void OnDisabled() => Drop();

    private void Drop()
    {
        picture?.Dispose();
        picture = null;
    }

    private bool Make(float scale)
    {
        Drop();
        picture = Painter.Photograph(Object, scale, out corner);
        (pictureScale, pictureSize) = (scale, Box.ActualSize);
        return picture != null;
    }
}
