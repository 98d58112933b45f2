using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>Draws on a canvas as pages expect it: with a path, a transform, and a state that can be saved and restored.</summary>
internal sealed partial class CanvasContext(CanvasSurface sheet)
{
    private const float PixelTolerance = 0.05f;

    private readonly Stack<CanvasState> saved = new();
    private readonly SKPaint paint = new() { IsAntialias = true };

    public CanvasState State { get; private set; } = new();

    private SKCanvas Canvas => sheet.Canvas;

    public void Save()
    {
        Canvas.Save();
        saved.Push(State);
        State = State.Copy();
    }

    public void Restore()
    {
        if (saved.TryPop(out var previous))
        {
            Move(canvas => canvas.Restore());
            State = previous;
        }
    }

    public void Transform(SKMatrix matrix) => Move(canvas => canvas.Concat(in matrix));

    public void SetTransform(SKMatrix matrix) => Move(canvas => canvas.SetMatrix(in matrix));

    public void FillRect(SKRect box) =>
        Paint(State.Fill, SKPaintStyle.Fill, (canvas, ink) => canvas.DrawRect(box, ink));

    public void StrokeRect(SKRect box) =>
        Paint(State.Stroke, SKPaintStyle.Stroke, (canvas, ink) => canvas.DrawRect(box, ink));

    public void ClearRect(SKRect box)
    {
        using var nothing = new SKPaint { BlendMode = SKBlendMode.Clear };
        Canvas.DrawRect(box, nothing);
    }

    public void Fill(SKPath shape) => Paint(State.Fill, SKPaintStyle.Fill, (canvas, ink) => Draw(canvas, shape, ink));

    public void Stroke(SKPath shape) =>
        Paint(State.Stroke, SKPaintStyle.Stroke, (canvas, ink) => Draw(canvas, shape, ink));

    public void Clip(SKPath shape) => Canvas.ClipPath(shape, SKClipOperation.Intersect, antialias: true);

    /// <summary>Draws a part of a picture into a box.</summary>
    public void DrawImage(CanvasSurface source, SKRect part, SKRect box)
    {
        // In this order a canvas can be drawn on itself.
        var canvas = Canvas;
        Draw(canvas, source.Image, part, box);
        if (source == sheet)
        {
            sheet.InvalidateImage();
        }
    }

    private void Draw(SKCanvas canvas, SKImage image, SKRect part, SKRect box)
    {
        var matrix = canvas.TotalMatrix;
        paint.Shader = null;
        paint.Color = SKColors.White.WithAlpha((byte)MathF.Round(255 * State.Alpha));
        paint.BlendMode = State.Blend;
        var place = matrix.MapRect(box);
        if (
            matrix is { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 }
            && part.Width == image.Width
            && part.Height == image.Height
            && Math.Abs(place.Width - part.Width) < PixelTolerance
            && Math.Abs(place.Height - part.Height) < PixelTolerance
        )
        {
            // Whole pixels stay sharp, and cost the least.
            canvas.Save();
            canvas.ResetMatrix();
            canvas.DrawImage(image, MathF.Round(place.Left), MathF.Round(place.Top), new SKSamplingOptions(), paint);
            canvas.Restore();
            return;
        }

        var isSmaller = box.Width * Math.Abs(matrix.ScaleX) < 0.6f * part.Width;
        var sampling =
            !State.IsImageSmoothingEnabled ? new SKSamplingOptions()
            : isSmaller ? new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
            : new SKSamplingOptions(SKFilterMode.Linear);
        canvas.DrawImage(image, part, box, sampling, paint);
    }

    public float MeasureText(string text) => Layout(text).Size.Width;

    /// <summary>The place of a text around the point where it would be written: the ink of an emoji, the lines of anything else.</summary>
    public SKRect GetTextBounds(string text)
    {
        var layout = Layout(text);
        var (width, height) = (layout.Size.Width, layout.Size.Height);
        return Emoji.Find(text) is { } emoji
            ? SKMatrix
                .CreateScaleTranslation(
                    State.FontSize,
                    State.FontSize,
                    GetTextLeft(width),
                    GetTextTop(layout) + layout.Baseline
                )
                .MapRect(emoji.InkBounds)
            : SKRect.Create(GetTextLeft(width), GetTextTop(layout), width, height);
    }

    /// <param name="maxWidth">A wider text is squeezed.</param>
    public void FillText(string text, float x, float y, float maxWidth) =>
        DrawText(text, x, y, maxWidth, State.Fill, SKPaintStyle.Fill);

    public void StrokeText(string text, float x, float y, float maxWidth) =>
        DrawText(text, x, y, maxWidth, State.Stroke, SKPaintStyle.Stroke);

    private static void Draw(SKCanvas canvas, SKPath shape, SKPaint ink)
    {
        // The soft edge of a rounded box costs a fraction of that of any other shape.
        if (shape.IsRoundRect)
        {
            using var box = shape.GetRoundRect();
            canvas.DrawRoundRect(box, ink);
        }
        else
        {
            canvas.DrawPath(shape, ink);
        }
    }

    private void DrawText(string text, float x, float y, float maxWidth, CanvasBrush ink, SKPaintStyle style)
    {
        if (text.Length == 0)
        {
            return;
        }

        var layout = Layout(text);
        var width = layout.Size.Width;
        var squeeze = width > maxWidth && maxWidth > 0 ? maxWidth / width : 1;
        Paint(ink, style, (canvas, paint) =>
        {
            canvas.Save();
            canvas.Translate(x, y);
            canvas.Scale(squeeze, 1);
            layout.Draw(canvas, GetTextLeft(width), GetTextTop(layout), paint);
            canvas.Restore();
        });
    }

    private float GetTextLeft(float width) =>
        State.Align switch
        {
            SKTextAlign.Center => -width / 2,
            SKTextAlign.Right => -width,
            _ => 0,
        };

    private float GetTextTop(TextLayout layout) =>
        State.Baseline switch
        {
            CanvasBaseline.Top => 0,
            CanvasBaseline.Middle => -layout.Size.Height / 2,
            CanvasBaseline.Bottom => -layout.Size.Height,
            _ => -layout.Baseline,
        };

    private TextLayout Layout(string text) =>
        TextLayout.GetOrCreate(
            text,
            new()
            {
                Size = State.FontSize,
                Weight = State.FontWeight,
                Spacing = State.LetterSpacing / Math.Max(1, State.FontSize),
                Align = SKTextAlign.Left,
            },
            new(float.PositiveInfinity, float.PositiveInfinity)
        );

    /// <summary>Draws first the shadow, if there is one, then the thing itself.</summary>
    private void Paint(CanvasBrush ink, SKPaintStyle style, Action<SKCanvas, SKPaint> draw)
    {
        var canvas = Canvas;
        paint.Style = style;
        paint.BlendMode = State.Blend;
        if (style == SKPaintStyle.Stroke)
        {
            (paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin, paint.StrokeMiter) = (
                State.LineWidth,
                State.Cap,
                State.Join,
                State.MiterLimit
            );
            paint.PathEffect = State.Dash.Length > 0 ? SKPathEffect.CreateDash(State.Dash, State.DashOffset) : null;
        }

        if (State.ShadowColor.Alpha > 0 && (State.ShadowBlur > 0 || State.ShadowOffset != SKPoint.Empty))
        {
            paint.Shader = null;
            paint.Color = State.ShadowColor.WithAlpha((byte)(State.ShadowColor.Alpha * State.Alpha * ink.Alpha / 255));
            paint.MaskFilter = GetBlurFilter(State.ShadowBlur / 2);
            canvas.Save();
            canvas.SetMatrix(
                canvas.TotalMatrix.PostConcat(SKMatrix.CreateTranslation(State.ShadowOffset.X, State.ShadowOffset.Y))
            );
            draw(canvas, paint);
            canvas.Restore();
            paint.MaskFilter = null;
        }

        ink.Apply(paint, State.Alpha);
        draw(canvas, paint);
        paint.PathEffect = null;
    }

    private SKMaskFilter? GetBlurFilter(float sigma)
    {
        if (sigma > 0 && !blurFilters.TryGetValue(sigma, out _))
        {
            blurFilters[sigma] = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, sigma, respectCTM: false);
        }

        return sigma > 0 ? blurFilters[sigma] : null;
    }

    private readonly Dictionary<float, SKMaskFilter> blurFilters = [];
}
