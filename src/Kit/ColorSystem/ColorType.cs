namespace Vex.ColorSystem;

/// <summary>A shade of a category color, or the part of a text that a color is for.</summary>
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
