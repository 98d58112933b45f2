/*
 * Holds the settings that CanvasContext reads at each drawing call, starting with the defaults of
 * a new context. CanvasContext.Save keeps one instance and goes on with its Copy.
 */
using SkiaSharp;

namespace PlayableLevel.Pages;

internal enum CanvasBaseline
{
    Alphabetic,
    Top,
    Middle,
    Bottom,
}

/// <summary>
/// The drawing state that a page can save and restore, except for the transform and the clipping region.
/// </summary>
internal sealed class CanvasState
{
    public CanvasBrush Fill { get; set; } = CanvasBrush.Black;

    public CanvasBrush Stroke { get; set; } = CanvasBrush.Black;

    public float Alpha { get; set; } = 1;

    public float LineWidth { get; set; } = 1;

    public SKStrokeCap Cap { get; set; } = SKStrokeCap.Butt;

    public SKStrokeJoin Join { get; set; } = SKStrokeJoin.Miter;

    public float MiterLimit { get; set; } = 10;

    public float[] Dash { get; set; } = [];

    public float DashOffset { get; set; }

    /// <summary>
    /// Transparent by default, which turns shadows off whatever the blur and offset are.
    /// </summary>
    public SKColor ShadowColor { get; set; }

    public float ShadowBlur { get; set; }

    public SKPoint ShadowOffset { get; set; }

    public float FontSize { get; set; } = 10;

    public SKFontStyleWeight FontWeight { get; set; } = SKFontStyleWeight.Normal;

    public float LetterSpacing { get; set; }

    public SKTextAlign Align { get; set; } = SKTextAlign.Left;

    public CanvasBaseline Baseline { get; set; } = CanvasBaseline.Alphabetic;

    public SKBlendMode Blend { get; set; } = SKBlendMode.SrcOver;

    public bool IsImageSmoothingEnabled { get; set; } = true;

    /// <summary>
    /// The copy is shallow, so both states share the Dash array. Replace that array instead of
    /// changing its elements, or the saved state changes too.
    /// </summary>
    public CanvasState Copy() => (CanvasState)MemberwiseClone();
}
