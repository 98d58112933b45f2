using SkiaSharp;

namespace OrreryGames.Utils;

/// <summary>Changes the fill color of shapes.</summary>
public static class ImageExtensions
{
    public static Shape SetColor(this Shape image, SKColor color, bool keepAlpha = false)
    {
        var alpha = keepAlpha ? image.Body.Fill.From.Alpha : color.Alpha;
        image.Body = image.Body with { Fill = color.WithAlpha(alpha) };
        return image;
    }

    public static Shape SetAlpha(this Shape image, float alpha) =>
        image.SetColor(image.Body.Fill.From.WithAlpha((byte)MathF.Round(alpha * 255)));

    /// <summary>Changes the hue, from 0 to 1. The color becomes opaque unless keepAlpha is true.</summary>
    public static Shape SetHue(this Shape image, float hue, bool keepAlpha = false)
    {
        image.Body.Fill.From.ToHsv(out _, out var saturation, out var value);
        return image.SetColor(SKColor.FromHsv(hue * 360, saturation, value), keepAlpha);
    }
}
