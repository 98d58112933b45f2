namespace Vex.ColorSystem;

/// <summary>The part that a colour plays in the set of one category or element.</summary>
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
