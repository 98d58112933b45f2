namespace Lexora.Engine.Tests;

/// <summary>Finds the area to which something was drawn.</summary>
internal static class Ink
{
    /// <summary>
    /// The rectangle around all visible pixels on a canvas of 400 × 400, or around those of matching colors.
    /// </summary>
    public static SKRect Of(Action<SKCanvas> draw, Func<SKColor, bool>? matches = null)
    {
        using var bitmap = new SKBitmap(400, 400);
        using var canvas = new SKCanvas(bitmap);
        draw(canvas);
        var ink = SKRect.Empty;
        for (var i = 0; i < bitmap.Width * bitmap.Height; i++)
        {
            var (y, x) = Math.DivRem(i, bitmap.Width);
            var color = bitmap.GetPixel(x, y);
            if (color.Alpha > 2 && matches?.Invoke(color) != false)
            {
                var pixel = SKRect.Create(x, y, 1, 1);
                ink = ink.IsEmpty ? pixel : SKRect.Union(ink, pixel);
            }
        }

        return ink;
    }
}
