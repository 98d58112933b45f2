namespace Vex.ColorSystem;

/// <summary>The part of a category or board element to which a color is applied.</summary>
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
