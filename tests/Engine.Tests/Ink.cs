namespace Lexora.Engine.Tests;

/// <summary>Looks where something was drawn.</summary>
internal static class Ink
{
    /// <summary>The rectangle around all that is visible on a canvas of 400 x 400, or around the colours that are meant.</summary>
    public static SKRect Of(Action<SKCanvas> draw, Func<SKColor, bool>? isMeant = null)
    {
        using var bitmap = new SKBitmap(400, 400);
        using var canvas = new SKCanvas(bitmap);
        draw(canvas);
        var ink = SKRect.Empty;
        for (var i = 0; i < bitmap.Width * bitmap.Height; i++)
        {
            var (y, x) = Math.DivRem(i, bitmap.Width);
            var color = bitmap.GetPixel(x, y);
            if (color.Alpha > 2 && isMeant?.Invoke(color) != false)
            {
                var pixel = SKRect.Create(x, y, 1, 1);
                ink = ink.IsEmpty ? pixel : SKRect.Union(ink, pixel);
            }
        }

        return ink;
    }
}
