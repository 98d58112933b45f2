/*
 * Draws a picture looked up by name and holds on to its sprite sheet while enabled. OnEnabled,
 * OnDisabled and OnChanged all go through SetSheet, which swaps the held reference. An empty name
 * draws nothing and has empty bounds.
 */
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows a picture or an emoji by its name.</summary>
public sealed class Picture : Graphic
{
    private string name = "";
    private SKColor tint = SKColors.Black;
    private SpriteSheet? sheet;

    public Picture() { }

    public Picture(string name, SKColor tint = default) => (this.name, this.tint) = (name, tint);

    public string Name
    {
        get => name;
        set => Set(ref name, value);
    }

    public SKColor Tint
    {
        get => tint;
        set => Set(ref tint, value);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box)
    {
        if (name.Length > 0)
        {
            Pictures.Draw(canvas, name, box, tint);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        SetSheet(Pictures.SheetOf(name));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        SetSheet(null);
    }

    protected override void OnChanged()
    {
        base.OnChanged();
        // A disabled picture holds no sheet, so a change made then waits for OnEnabled to look it
        // up.
        if (IsActiveAndEnabled)
        {
            SetSheet(Pictures.SheetOf(name));
        }
    }

    protected internal override SKRect VisualBounds(SKRect box) =>
        name.Length > 0 ? Pictures.Bounds(name, box) : SKRect.Empty;

    private void SetSheet(SpriteSheet? other)
    {
        // Getting the same sheet again, as after a change of tint, must not retain it twice.
        if (other != sheet)
        {
            other?.Retain();
            sheet?.Release();
            sheet = other;
        }
    }
}
