/*
 * Draws on a CanvasSurface with the settings held in State. Shapes and text go through Paint,
 * which sets up one shared SKPaint, draws a shadow if there is one and then the shape itself with
 * the same callback; images take a path of their own. Transform and clip live in the SKCanvas and
 * the other settings in State, so Save and Restore must move both stacks together. Reading Canvas
 * drops the surface's cached image and marks its content as changed, so drawing calls fetch it
 * anew instead of keeping it.
 */
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The drawing operations of the browser's CanvasRenderingContext2D.</summary>
internal sealed partial class CanvasContext(CanvasSurface surface)
{
    private const float PixelTolerance = 0.05f;

    private readonly Stack<CanvasState> savedStates = new();
    private readonly Dictionary<float, SKMaskFilter> blurFilters = [];
    /// <summary>
    /// Settings stay on this paint from one call to the next, so a drawing method has to set or
    /// clear whatever could leak into the following one.
    /// </summary>
    private readonly SKPaint paint = new() { IsAntialias = true };

    /// <summary>
    /// Save and Restore swap this object. A reference kept across Save would write to the saved
    /// state instead of the current one.
    /// </summary>
    public CanvasState State { get; private set; } = new();

    private SKCanvas Canvas => surface.Canvas;

    public void Save()
    {
        Canvas.Save();
        // The old object goes onto the stack and later changes go to the copy, so Restore only has
        // to put the old one back.
        savedStates.Push(State);
        State = State.Copy();
    }

    public void Restore()
    {
        // A Restore without a matching Save changes neither the transform nor the state.
        if (savedStates.TryPop(out var previous))
        {
            ChangeTransform(canvas => canvas.Restore());
            State = previous;
        }
    }

    public void Transform(SKMatrix matrix) => ChangeTransform(canvas => canvas.Concat(in matrix));

    public void SetTransform(SKMatrix matrix) => ChangeTransform(canvas => canvas.SetMatrix(in matrix));

    public void FillRect(SKRect box) =>
        Paint(State.Fill, SKPaintStyle.Fill, (canvas, paint) => canvas.DrawRect(box, paint));

    public void StrokeRect(SKRect box) =>
        Paint(State.Stroke, SKPaintStyle.Stroke, (canvas, paint) => canvas.DrawRect(box, paint));

    public void ClearRect(SKRect box)
    {
        // A paint of its own keeps alpha, blend mode and shadow out of clearing. Transform and
        // clip still apply.
        using var clear = new SKPaint { BlendMode = SKBlendMode.Clear };
        Canvas.DrawRect(box, clear);
    }

    public void Fill(SKPath shape) =>
        Paint(State.Fill, SKPaintStyle.Fill, (canvas, paint) => Draw(canvas, shape, paint));

    public void Stroke(SKPath shape) =>
        Paint(State.Stroke, SKPaintStyle.Stroke, (canvas, paint) => Draw(canvas, shape, paint));

    /// <summary>
    /// Clips only intersect, so the region can't grow again until Restore brings back an earlier
    /// one.
    /// </summary>
    public void Clip(SKPath shape) => Canvas.ClipPath(shape, SKClipOperation.Intersect, antialias: true);

    /// <summary>Draws a part of another canvas, or of this one, scaled into a box.</summary>
    public void DrawImage(CanvasSurface source, SKRect part, SKRect box)
    {
        // Get the canvas before the source image. The getter disposes the cached image, which would be the source if a
        // canvas is drawn on itself.
        var canvas = Canvas;
        Draw(canvas, source.Image, part, box);
        if (source == surface)
        {
            // Image was read before the drawing and is cached by now, so it shows the old content
            // and has to be dropped.
            surface.InvalidateImage();
        }
    }

    private void Draw(SKCanvas canvas, SKImage image, SKRect part, SKRect box)
    {
        var matrix = canvas.TotalMatrix;
        paint.Shader = null;
        // Only the alpha of this colour matters for an image: a State.Alpha of 0.5 gives 128.
        paint.Color = SKColors.White.WithAlpha((byte)MathF.Round(255 * State.Alpha));
        paint.BlendMode = State.Blend;
        var target = matrix.MapRect(box);
        // Requires the whole image, no rotation, skew or mirroring, and a size on the device that
        // matches the image. A 100 pixel wide image in a box of 50 at scale 2 qualifies, since its
        // target is 100 wide.
        if (
            matrix is { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 }
            && part.Width == image.Width
            && part.Height == image.Height
            && Math.Abs(target.Width - part.Width) < PixelTolerance
            && Math.Abs(target.Height - part.Height) < PixelTolerance
        )
        {
            // Align unscaled images to whole pixels, which is sharper and faster.
            canvas.Save();
            // The target is already in device pixels, so the transform must not be applied a
            // second time.
            canvas.ResetMatrix();
            canvas.DrawImage(image, MathF.Round(target.Left), MathF.Round(target.Top), new SKSamplingOptions(), paint);
            canvas.Restore();
            return;
        }

        // Shrinking below 60% needs mipmaps, as linear filtering alone would skip source pixels. A
        // part 200 wide gets them at 100 on the device (100 < 120), but not at 150.
        var needsMipmaps = box.Width * Math.Abs(matrix.ScaleX) < 0.6f * part.Width;
        var sampling =
            !State.IsImageSmoothingEnabled ? new SKSamplingOptions()
            : needsMipmaps ? new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
            : new SKSamplingOptions(SKFilterMode.Linear);
        canvas.DrawImage(image, part, box, sampling, paint);
    }

    public float MeasureText(string text) => Layout(text).Size.Width;

    /// <summary>
    /// The bounds of a text relative to the point at which it is drawn. They enclose the visible pixels of an emoji,
    /// but the whole line box of any other text.
    /// </summary>
    public SKRect GetTextBounds(string text)
    {
        var layout = Layout(text);
        var width = layout.Size.Width;
        // InkBounds is scaled by the font size and moved to the baseline, which lies at GetTextTop
        // plus layout.Baseline. With alphabetic alignment that sum is 0.
        return Emoji.Find(text) is { } emoji
            ? SKMatrix
                .CreateScaleTranslation(
                    State.FontSize,
                    State.FontSize,
                    GetTextLeft(width),
                    GetTextTop(layout) + layout.Baseline
                )
                .MapRect(emoji.InkBounds)
            : SKRect.Create(GetTextLeft(width), GetTextTop(layout), width, layout.Size.Height);
    }

    /// <param name="maxWidth">A wider text is condensed to this width.</param>
    public void FillText(string text, float x, float y, float maxWidth) =>
        DrawText(text, x, y, maxWidth, State.Fill, SKPaintStyle.Fill);

    public void StrokeText(string text, float x, float y, float maxWidth) =>
        DrawText(text, x, y, maxWidth, State.Stroke, SKPaintStyle.Stroke);

    private static void Draw(SKCanvas canvas, SKPath shape, SKPaint paint)
    {
        // Use the special method for rounded rectangles, because Skia blurs and antialiases them much faster than other
        // paths.
        if (shape.IsRoundRect)
        {
            using var box = shape.GetRoundRect();
            canvas.DrawRoundRect(box, paint);
        }
        else
        {
            canvas.DrawPath(shape, paint);
        }
    }

    private void DrawText(string text, float x, float y, float maxWidth, CanvasBrush brush, SKPaintStyle style)
    {
        if (text.Length == 0)
        {
            return;
        }

        var layout = Layout(text);
        var width = layout.Size.Width;
        // A text 200 wide with a maxWidth of 100 gets 0.5. A maxWidth of zero or less doesn't
        // condense.
        var scaleX = width > maxWidth && maxWidth > 0 ? maxWidth / width : 1;
        Paint(brush, style, (canvas, paint) =>
        {
            canvas.Save();
            // Moving before scaling keeps x fixed while the text is condensed. The offset from
            // GetTextLeft is scaled as well, so a centred text stays centred: -100 becomes -50 in
            // the example of 200 condensed to 100.
            canvas.Translate(x, y);
            canvas.Scale(scaleX, 1);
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

    /// <summary>
    /// Alignment is always left here because GetTextLeft applies State.Align. Letter spacing is
    /// passed relative to the font size, so 2 at size 20 becomes 0.1; the minimum of 1 prevents a
    /// division by zero.
    /// </summary>
    private TextLayout Layout(string text) =>
        TextLayout.GetOrCreate(
            text,
            new()
            {
                Size = State.FontSize,
                Weight = State.FontWeight,
                LetterSpacing = State.LetterSpacing / Math.Max(1, State.FontSize),
                Align = SKTextAlign.Left,
            },
            new(float.PositiveInfinity, float.PositiveInfinity)
        );

    /// <summary>Draws a shape or text. If the drawing state has a shadow, it is drawn first.</summary>
    private void Paint(CanvasBrush brush, SKPaintStyle style, Action<SKCanvas, SKPaint> draw)
    {
        var canvas = Canvas;
        paint.Style = style;
        paint.BlendMode = State.Blend;
        if (style == SKPaintStyle.Stroke)
        {
            paint.StrokeWidth = State.LineWidth;
            paint.StrokeCap = State.Cap;
            paint.StrokeJoin = State.Join;
            paint.StrokeMiter = State.MiterLimit;
            paint.PathEffect = State.Dash.Length > 0 ? SKPathEffect.CreateDash(State.Dash, State.DashOffset) : null;
        }

        // A visible colour alone isn't enough: without blur or offset the shadow would lie exactly
        // beneath the shape.
        if (State.ShadowColor.Alpha > 0 && (State.ShadowBlur > 0 || State.ShadowOffset != SKPoint.Empty))
        {
            paint.Shader = null;
            // All three alphas multiply: an opaque shadow at State.Alpha 0.5 with a brush alpha of
            // 128 gets 255 * 0.5 * 128 / 255 = 64.
            paint.Color = State.ShadowColor.WithAlpha(
                (byte)(State.ShadowColor.Alpha * State.Alpha * brush.Alpha / 255)
            );
            paint.MaskFilter = GetBlurFilter(State.ShadowBlur / 2);
            canvas.Save();
            // The translation comes after the current transform, so the offset is in device pixels
            // and isn't rotated or scaled with the shape.
            canvas.SetMatrix(
                canvas.TotalMatrix.PostConcat(SKMatrix.CreateTranslation(State.ShadowOffset.X, State.ShadowOffset.Y))
            );
            draw(canvas, paint);
            canvas.Restore();
            paint.MaskFilter = null;
        }

        // Has to follow the shadow, which has overwritten the shader and the colour.
        brush.Apply(paint, State.Alpha);
        draw(canvas, paint);
        // Fills don't set a path effect, so a dash left here would break up the next filled shape.
        paint.PathEffect = null;
    }

    /// <summary>
    /// Returns null for a sigma of zero, which leaves a shadow that only has an offset sharp.
    /// Filters are kept by sigma, and like the offset they ignore the transform.
    /// </summary>
    private SKMaskFilter? GetBlurFilter(float sigma)
    {
        if (sigma > 0 && !blurFilters.TryGetValue(sigma, out _))
        {
            blurFilters[sigma] = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, sigma, respectCTM: false);
        }

        return sigma > 0 ? blurFilters[sigma] : null;
    }
}
