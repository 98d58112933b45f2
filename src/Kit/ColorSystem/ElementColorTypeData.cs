namespace Vex.ColorSystem;

/// <summary>A shade of a color, and the part of a category or element that has this shade.</summary>
public sealed class ElementColorTypeData
{
    public ColorType Type;
    public SKColor Color;
}
