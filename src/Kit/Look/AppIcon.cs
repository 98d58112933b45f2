namespace Lexora.Kit;

/// <summary>The application icon: a small solved board on a yellow tile.</summary>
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
        var tile = Bodies.Slab(SurfaceStyle.Sun, 0.24f * Side, 8) with { Shadow = default };
        var box = SKRect.Create(Margin, Margin, Side - 2 * Margin, Side - 2 * Margin);
        tile.Draw(canvas, box);
        var face = tile.Face(box);
        SolvedBoard.Draw(
            canvas,
            SKRect.Create(face.MidX - 39, face.MidY - 43, 78, 86),
            [ShadePalette.Fern, ShadePalette.Coral, ShadePalette.Sky, ShadePalette.Orchid]
        );
    }
}
