namespace Vex.ColorSystem;

/// <summary>Colors of the palette.</summary>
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

    /// <summary>A color that isn't part of the palette.</summary>
    Custom = 100,
}
