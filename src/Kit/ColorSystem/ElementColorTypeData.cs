namespace Vex.ColorSystem;

/// <summary>A color, and the part of a category or board element to which it is applied.</summary>
public sealed class ElementColorTypeData
{
    public ColorType Type;
    public SKColor Color;
}
