namespace Vex.ColorSystem;

/// <summary>A shape or picture that takes a colour.</summary>
public class ColoredImageView : ColoredElementView
{
    public override void TryColor(SKColor color)
    {
        Get<Picture>()?.Tint = color;
        if (Get<Shape>() is { } shape)
        {
            shape.Body = shape.Body with { Fill = color };
        }
    }
}
