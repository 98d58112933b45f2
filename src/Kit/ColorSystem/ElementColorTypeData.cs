namespace Vex.ColorSystem;

/// <summary>One shade of a color and the part it is used for.</summary>
public sealed class ElementColorTypeData
{
    public ColorType Type;
    public SKColor Color;
}
