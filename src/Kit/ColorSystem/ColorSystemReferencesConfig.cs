namespace Vex.ColorSystem;

/// <summary>The palette for colored views.</summary>
public sealed class ColorSystemReferencesConfig : AbstractConfig
{
    public List<ElementColorData> Colors =
    [
        FromShades(ElementColor.Red, ShadePalette.Coral),
        FromShades(ElementColor.Green, ShadePalette.Fern),
        FromShades(ElementColor.Blue, ShadePalette.Sky),
        FromShades(ElementColor.Yellow, ShadePalette.Honey),
        FromShades(ElementColor.Purple, ShadePalette.Orchid),
        FromShades(ElementColor.Orange, ShadePalette.Apricot),
        FromShades(ElementColor.Pink, ShadePalette.Rose),
        FromShades(ElementColor.Brown, ShadePalette.Clay),
    ];

    public ElementColorData? GetColorData(ElementColor color)
    {
        var found = Colors.Find(entry => entry.Color == color);
        if (found == null)
        {
            Log.Error($"Color {color} not found in ColorSystemReferencesConfig.");
        }

        return found;
    }

    private static ElementColorData FromShades(ElementColor color, ColorShades shades) =>
        new() { Color = color, Colors = ColorInfo.FromShades(shades).Colors };
}
