using SkiaSharp;

namespace OrreryGames.Utils;

/// <summary>The colours of what is on the screen.</summary>
public static class ImageExtensions
{
    public static Shape SetColor(this Shape image, SKColor color, bool keepAlpha = false)
    {
        var alpha = keepAlpha ? image.Body.Fill.From.Alpha : color.Alpha;
        image.Body = image.Body with { Fill = color.WithAlpha(alpha) };
        return image;
    }
}
