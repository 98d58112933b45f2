using Lexora.Engine;
using SkiaSharp;

namespace Vex.ColorSystem;

/// <summary>A part of a view that takes one colour of a set: the one that it has its <see cref="ColorType"/> for.</summary>
public abstract class ColoredElementView : Component
{
    public ColorType ColorType { get; init; }

    public abstract void TryColor(SKColor color);
}
