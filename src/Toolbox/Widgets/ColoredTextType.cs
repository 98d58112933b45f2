namespace Vex.ColorSystem;

/// <summary>What a colour does to a text.</summary>
public enum ColoredTextType
{
    Default,
    Gradient,
    Face,
    Outline,
}
