using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// All that has a shape: drawn bottom to top as glow, shadow, side, face, rim light, ring and outline. The box that it
/// is given holds the face and the side below it.
/// </summary>
public sealed record Body
{
    public Corners Corner { get; init; }
    public Fill Fill { get; init; }

    /// <summary>Height of the side that shows below the face.</summary>
    public float Depth { get; init; }
    public SKColor Side { get; init; }

    /// <summary>How far the face has sunk: a pressed button trades depth for it.</summary>
    public float Sunk { get; init; }

    /// <summary>Opacity of the light along the upper edge of the face, 0 to 1.</summary>
    public float Rim { get; init; }

    /// <summary>Line inside the edge of the face.</summary>
    public Edge Ring { get; init; }

    /// <summary>Line around the whole body, side included.</summary>
    public Edge Outline { get; init; }
    public Shadow Shadow { get; init; }
    public Shadow Glow { get; init; }

    /// <summary>The part of <paramref name="box"/> that is the face: contents are centred on it.</summary>
    public SKRect Face(SKRect box) => new(box.Left, box.Top + Sunk, box.Right, box.Bottom - Depth);

    /// <summary>How far the ink of this body reaches when drawn into <paramref name="box"/>.</summary>
    public SKRect Bounds(SKRect box)
    {
        var bounds = box;
        foreach (var shadow in (ReadOnlySpan<Shadow>)[Shadow, Glow])
        {
            if (shadow.Colour.Alpha == 0)
                continue;
            var soft = box;
            soft.Offset(0, shadow.Offset);
            soft.Inflate(shadow.Grow + 3 * shadow.Sigma, shadow.Grow + 3 * shadow.Sigma);
            bounds.Union(soft);
        }
        return bounds;
    }

    public void Draw(SKCanvas canvas, SKRect box)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Fill.Top };
        canvas.DrawRoundRect(Corner.Round(Face(box)), paint);
    }
}
