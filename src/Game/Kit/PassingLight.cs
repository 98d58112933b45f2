namespace Lexora.Kit;

/// <summary>A soft band of light that passes over its box from the bottom to the top.</summary>
public sealed class PassingLight : Graphic
{
    /// <summary>From its middle to its edges, as a part of the box's height.</summary>
    private const float Reach = 0.2f;

    private float way;

    /// <summary>How far the light has come: nothing is seen at 0 and at 1.</summary>
    public float Way
    {
        get => way;
        set => Set(ref way, value);
    }

    /// <summary>Where its middle is, from the foot of the box (0) to its top (1).</summary>
    private float Height => way * (1 + 2 * Reach) - Reach;

    /// <summary>How brightly it shines on a part of the height, 0 to 1.</summary>
    public float On(float height) => Ease.InOut[Math.Max(0, 1 - MathF.Abs(height - Height) / Reach)];

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (way is <= 0 or >= 1)
        {
            return;
        }

        var half = Reach * box.Height;
        var middle = box.Bottom - Height * box.Height;
        var (clear, light) = (SKColors.White.Fade(0), SKColors.White.Fade(0.4f));
        using var paint = new SKPaint();
        foreach (var (fill, top) in ((Fill, float)[])[(new(clear, light), middle - half), (new(light, clear), middle)])
        {
            var area = SKRect.Create(box.Left, top, box.Width, half);
            fill.Apply(paint, area);
            canvas.DrawRect(SKRect.Intersect(area, box), paint);
        }
    }
}
