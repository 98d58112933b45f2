namespace Vex.ColorSystem;

/// <summary>Colors the shape and the picture of its object.</summary>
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
