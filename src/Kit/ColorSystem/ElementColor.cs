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

    /// <summary>Colors that don't come from the palette.</summary>
    Custom = 100,
}
