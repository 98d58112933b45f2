namespace Vex.ColorSystem;

/// <summary>The shades of the palette. What it doesn't have is white, so that it is seen.</summary>
public static class ColorSystemExtensions
{
    public static SKColor GetColor(this ElementColorTypeData? colorTypeData) => colorTypeData?.Color ?? SKColors.White;

    public static SKColor GetColor(this ElementColorData? colorData, ColorType type) =>
        ColorSystemController.GetColorTypeData(colorData, type).GetColor();

    public static SKColor GetColor(this ElementColor color, ColorType type) =>
        ColorSystemController.Instance.GetColorData(color, type).GetColor();
}
