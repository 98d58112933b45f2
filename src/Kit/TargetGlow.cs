namespace Lexora.Kit;

/// <summary>
/// A soft glow around the target of a tutorial. A sharp ring would look like the keyboard's selection, see <see
/// cref="SelectionRing"/>.
/// </summary>
public sealed class TargetGlow : Graphic
{
    private const float Sigma = 7;
    private const float Grow = 7;

    public CornerRadius CornerRadius
    {
        get;
        set => Set(ref field, value);
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        using var outline = CornerRadius.ToRoundRect(box);
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Sigma);
        using var paint = new SKPaint
        {
            Color = Palette.Sun,
            MaskFilter = blur,
            IsAntialias = true,
        };
        using var glow = CornerRadius.ToRoundRect(box, Grow);
        canvas.Save();
        canvas.ClipRoundRect(outline, SKClipOperation.Difference, antialias: true);
        canvas.DrawRoundRect(glow, paint);
        canvas.Restore();
    }

    protected override SKRect VisualBounds(SKRect box) => SKRect.Inflate(box, Grow + 3 * Sigma, Grow + 3 * Sigma);
}
