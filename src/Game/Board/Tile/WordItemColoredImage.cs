using Lexora.Engine;
using SkiaSharp;
using Vex.ColorSystem;

namespace Lexora.Gameplay;

/// <summary>A shape or picture that takes the colour of a category.</summary>
public sealed class WordItemColoredImage : ColoredElementView
{
    /// <summary>The name of the picture shown.</summary>
    public string sprite
    {
        get => Get<Picture>()?.Name ?? "";
        set => Get<Picture>()?.Name = value;
    }

    public override void TryColor(SKColor color)
    {
        Get<Picture>()?.Tint = color;
        if (Get<Shape>() is { } shape)
        {
            shape.Body = shape.Body with { Fill = color };
        }
    }
}
