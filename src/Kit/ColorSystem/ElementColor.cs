namespace Vex.ColorSystem;

/// <summary>The colours of the palette, each a set of shades.</summary>
public enum ElementColor
{
    Red,
    Green,
    Blue,
    Yellow,
    Purple,
    Orange,
    Pink,
    Brown,

    /// <summary>A set that is given, not one of the palette.</summary>
    Custom = 100,
}
