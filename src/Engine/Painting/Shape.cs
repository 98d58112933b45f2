using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows a rounded shape, such as a panel, a card, a ring or a bar.</summary>
public sealed class Shape : Graphic
{
    private Body body = new();

    public Shape() { }

    public Shape(Body body) => this.body = body;

    public Body Body
    {
        get => body;
        set => Set(ref body, value);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box) => body.Draw(canvas, box);

    protected internal override SKRect VisualBounds(SKRect box) => body.Bounds(box);

    protected internal override SKRoundRect Outline(SKRect box) =>
        body.CornerRadius.ToRoundRect(box with { Top = box.Top + body.PressOffset });
}
