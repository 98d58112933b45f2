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
            if (isRestless || !Make(matrix.M11))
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
        var ink = Painter.InkOf(Object);
        var (left, top) = (MathF.Floor(ink.Left * scale) - 1, MathF.Floor(ink.Top * scale) - 1);
        var (width, height) = ((int)(MathF.Ceiling(ink.Right * scale) + 1 - left), (int)(MathF.Ceiling(ink.Bottom * scale) + 1 - top));
        if (ink.IsEmpty || width <= 0 || height <= 0)
        {
            return false;
        }

        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        if (surface == null)
        {
            return false;
        }

        surface.Canvas.Clear();
        Painter.DrawBranch(Object, surface.Canvas, Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(-left, -top));
        picture = surface.Snapshot();
        (pictureScale, pictureSize) = (scale, Box.ActualSize);
        corner = new(left, top);
        return true;
    }
}
