namespace Vex.ColorSystem;

/// <summary>The part of a category or element that a color is used for.</summary>
public enum ColorType
{
    None = -1,
    Light,
    Medium,
    Dark,
    TextGradient1,
    TextGradient2,
    TextOutline,
    Shadow,
}
