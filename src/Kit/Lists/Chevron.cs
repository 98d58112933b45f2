namespace Lexora.Kit;

/// <summary>
/// An arrow at the end of a row that opens something. It points to the left in right-to-left languages.
/// </summary>
public sealed class Chevron : Graphic
{
    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        var square = SKRect.Create(box.MidX - box.Height / 2, box.Top, box.Height, box.Height);
        Pictures.Draw(canvas, Locally.IsRightToLeft ? "previous" : "next", square, Palette.Muted);
    }
}
