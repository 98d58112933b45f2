using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Pictures by name: recipes that were added, and every emoji under its own text.</summary>
public static class Pictures
{
    private static readonly Dictionary<string, PicturePart[]> Recipes = [];

    public static void Add(string name, params PicturePart[] parts) => Recipes[name] = parts;

    /// <summary>Draws a picture into the middle of <paramref name="box"/>, as large as fits.</summary>
    public static void Draw(SKCanvas canvas, string name, SKRect box, SKColor tint)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = tint };
        canvas.DrawOval(box, paint);
    }
}
