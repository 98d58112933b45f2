namespace Lexora.Kit;

/// <summary>Points to where a row leads: the way in which the player reads.</summary>
public sealed class Chevron : Graphic
{
    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        var square = SKRect.Create(box.MidX - box.Height / 2, box.Top, box.Height, box.Height);
        Pictures.Draw(canvas, Locally.IsRightToLeft ? "previous" : "next", square, Palette.Muted);
    }
}
