namespace Vex.ColorSystem;

/// <summary>One colour of a set and the part it plays.</summary>
public sealed class ElementColorTypeData
{
    public ColorType Type;
    public SKColor Color;
}
