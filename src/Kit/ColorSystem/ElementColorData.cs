namespace Vex.ColorSystem;

/// <summary>A color of the palette with its shades.</summary>
public sealed class ElementColorData
{
    public ElementColor Color;
    public List<ElementColorTypeData> Colors = [];
}
