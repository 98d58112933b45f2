namespace Vex.ColorSystem;

/// <summary>Finds colors in the palette of <see cref="ColorSystemReferencesConfig"/>.</summary>
public sealed class ColorSystemController : SceneSingleton<ColorSystemController>
{
    public ElementColorData? GetColorData(ElementColor color) =>
        ConfigController.Instance.GetConfig<ColorSystemReferencesConfig>().GetColorData(color);

    public ElementColorTypeData? GetColorData(ElementColor color, ColorType type) =>
        GetColorTypeData(GetColorData(color), type);

    public static ElementColorTypeData? GetColorTypeData(ElementColorData? colorData, ColorType type)
    {
        var found = colorData?.Colors.Find(entry => entry.Type == type);
        if (found == null && colorData != null)
        {
            Log.Error($"Color type {type} not found for color {colorData.Color} in ColorSystemReferencesConfig.");
        }

        return found;
    }
}
