namespace Vex.ColorSystem;

/// <summary>The part of a text that is colored.</summary>
public enum ColoredTextType
{
    Default,
    Gradient,
    Face,
    Outline,
}
