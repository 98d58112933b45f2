using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows a picture by its name, or an emoji.</summary>
public sealed class Picture : Graphic
{
    private string name = "";
    private SKColor tint = SKColors.Black;

    public Picture()
    {
    }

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

    protected internal override SKRect Ink(SKRect box) => name.Length > 0 ? Pictures.Bounds(name, box) : SKRect.Empty;
}
