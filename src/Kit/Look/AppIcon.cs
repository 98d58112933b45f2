namespace Lexora.Kit;

/// <summary>The application icon: a colored tile with the first letter of the game's name.</summary>
public static class AppIcon
{
    /// <summary>Width and height of the icon that <see cref="Draw"/> draws.</summary>
    public const int Side = 128;

    private const float Margin = 4;

    public static SKBitmap Paint()
    {
        var picture = new SKBitmap(new SKImageInfo(Side, Side, SKColorType.Bgra8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        Draw(canvas);
        return picture;
    }

    public static void Draw(SKCanvas canvas)
    {
        var tile = Bodies.Slab(SurfaceStyle.Colored(ShadePalette.Coral), 0.24f * Side, 10) with { Shadow = default };
        var box = SKRect.Create(Margin, Margin, Side - 2 * Margin, Side - 2 * Margin);
        var face = tile.Face(box);
        tile.Draw(canvas, box);
        TextLayout
            .GetOrCreate("L", TextStyles.Title with { Size = 104, SmallerSizes = null }, face.Size)
            .Draw(canvas, face.Left, face.Top);
    }
}
