using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// The body of a tile, button or other surface: a rounded shape with its decoration. Drawn in this order: shadow, glow,
/// side, face, highlight, inner border, border. The box passed to its methods contains the face and the side below it.
/// </summary>
public sealed record Body
{
    private const float RimWidth = 3;
    private const float RimInset = 1;

    public CornerRadius CornerRadius { get; init; }
    public Fill Fill { get; init; }

    /// <summary>Height of the side that is visible below the face.</summary>
    public float Depth { get; init; }
    public SKColor Side { get; init; }

    /// <summary>
    /// Distance by which the face is pushed down. A pressed button has a larger offset and a smaller <see
    /// cref="Depth"/>.
    /// </summary>
    public float PressOffset { get; init; }

    /// <summary>Opacity of the highlight inside the upper edge of the face, 0 to 1.</summary>
    public float Rim { get; init; }

    /// <summary>Line inside the edge of the face.</summary>
    public Edge InnerBorder { get; init; }

    /// <summary>Line around the whole body, including the side.</summary>
    public Edge Border { get; init; }
    public Shadow Shadow { get; init; }
    public Shadow Glow { get; init; }

    /// <summary>The area of the face within <paramref name="box"/>. Contents are centered on it.</summary>
    public SKRect Face(SKRect box) => new(box.Left, box.Top + PressOffset, box.Right, box.Bottom - Depth);

    /// <summary>
    /// The area that is drawn to when the body fills <paramref name="box"/>, including its border, shadow and glow.
    /// </summary>
    public SKRect Bounds(SKRect box)
    {
        var ring = SKRect.Inflate(box, Math.Max(0, -Border.Inset), Math.Max(0, -Border.Inset));
        return SKRect.Union(ring, SKRect.Union(Shadow.Around(box), Glow.Around(box)));
    }

    public void Draw(SKCanvas canvas, SKRect box)
    {
        box.Top += PressOffset;
        var face = box with { Bottom = box.Bottom - Depth };
        using var paint = new SKPaint { IsAntialias = true };

        foreach (var shadow in (ReadOnlySpan<Shadow>)[Shadow, Glow])
        {
            if (shadow.Color.Alpha == 0)
            {
                continue;
            }

            paint.Color = shadow.Color;
            paint.MaskFilter = shadow.Blur;
            var below = box;
            below.Offset(0, shadow.Offset);
            using var soft = CornerRadius.ToRoundRect(below, shadow.Grow);
            canvas.DrawRoundRect(soft, paint);
            paint.MaskFilter = null;
        }
        if (Depth > 0)
        {
            paint.Color = Side;
            using var side = CornerRadius.ToRoundRect(box with { Top = box.Top + Depth });
            canvas.DrawRoundRect(side, paint);
        }
        Fill.Apply(paint, face);
        using var shape = CornerRadius.ToRoundRect(face);
        canvas.DrawRoundRect(shape, paint);

        paint.Style = SKPaintStyle.Stroke;
        if (Rim > 0)
        {
            var light = SKColors.White.WithAlpha((byte)(Rim * 255));
            var end = face.Top + 1.5f * shape.GetRadii(SKRoundRectCorner.UpperLeft).Y;
            new Fill(light, SKColors.White.WithAlpha(0)).Apply(paint, face with { Bottom = end });
            paint.StrokeWidth = RimWidth;
            using var line = CornerRadius.ToRoundRect(face, -RimInset - RimWidth / 2);
            canvas.DrawRoundRect(line, paint);
        }
        foreach (var (edge, area) in (ReadOnlySpan<(Edge, SKRect)>)[(InnerBorder, face), (Border, box)])
        {
            if (edge.Width == 0)
            {
                continue;
            }

            ((Fill)edge.Color).Apply(paint, area);
            paint.StrokeWidth = edge.Width;
            using var line = CornerRadius.ToRoundRect(area, -edge.Inset - edge.Width / 2);
            canvas.DrawRoundRect(line, paint);
        }
    }
}
