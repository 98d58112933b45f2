/*
 * Fits a text to its box and draws it, with any links in it. Draw, VisualBounds, LinkAt and the
 * size properties all go through Layout, which requests a TextLayout for the current text, style
 * and box size, so they agree on the same fitted result. The layout knows nothing of the box's
 * position, so each caller adds or subtracts the box's corner itself.
 */
using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows a text that is fitted to its box.</summary>
public class Label : Graphic
{
    private string text = "";
    private TextStyle style = new();

    public Label() { }

    public Label(string text, TextStyle style) => (this.text, this.style) = (text, style);

    public string Text
    {
        get => text;
        set => Set(ref text, value);
    }

    public TextStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    /// <summary>Size of the text after fitting.</summary>
    public SKSize TextSize => text.Length == 0 ? SKSize.Empty : Layout(Box.DrawingRect).Size;

    /// <summary>Font size after fitting.</summary>
    public float FontSize => Layout(Box.DrawingRect).FontSize;

    /// <summary>Returns the target of the link at a canvas point, or null.</summary>
    public string? LinkAt(Vector2 canvasPoint)
    {
        var rect = Box.DrawingRect;
        var local = Box.ToLocal(canvasPoint);
        var x = local.X - rect.Left;
        // Local y points up but the layout's y points down from its top edge: with a Top of -20, a
        // local y of 15 gives 5.
        var y = -local.Y - rect.Top;
        return Layout(rect).Links.FirstOrDefault(link => link.Areas.Any(area => area.Contains(x, y)))?.Target;
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box)
    {
        if (text.Length > 0)
        {
            Layout(box).Draw(canvas, box.Left, box.Top);
        }
    }

    protected internal override SKRect VisualBounds(SKRect box)
    {
        if (text.Length == 0)
        {
            return SKRect.Empty;
        }

        var ink = Layout(box).Bounds;
        // SKRect is a struct, so this shifts only the local copy and not the layout's own bounds.
        ink.Offset(box.Left, box.Top);
        return ink;
    }

    protected override void OnChanged()
    {
        base.OnChanged();
        if (IsAttached)
        {
            Object.InvalidateLayout();
            Object.Parent?.InvalidateLayout();
        }
    }

    private TextLayout Layout(SKRect box) => TextLayout.GetOrCreate(text, style, box.Size);
}
