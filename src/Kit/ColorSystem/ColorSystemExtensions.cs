namespace Vex.ColorSystem;

/// <summary>Returns shades of the palette's colors. Missing shades are white, so that the error is noticed.</summary>
public static class ColorSystemExtensions
{
    public static SKColor GetColor(this ElementColorTypeData? colorTypeData) => colorTypeData?.Color ?? SKColors.White;

    public static SKColor GetColor(this ElementColorData? colorData, ColorType type) =>
        ColorSystemController.GetColorTypeData(colorData, type).GetColor();

    public static SKColor GetColor(this ElementColor color, ColorType type) =>
        ColorSystemController.Instance.GetColorData(color, type).GetColor();
}
