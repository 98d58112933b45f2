namespace Vex.ColorSystem;

/// <summary>The palette of the coloured views.</summary>
public sealed class ColorSystemReferencesConfig : AbstractConfig
{
    public List<ElementColorData> Colors =
    [
        Glazed(ElementColor.Red, Glazes.Coral),
        Glazed(ElementColor.Green, Glazes.Fern),
        Glazed(ElementColor.Blue, Glazes.Sky),
        Glazed(ElementColor.Yellow, Glazes.Honey),
        Glazed(ElementColor.Purple, Glazes.Orchid),
        Glazed(ElementColor.Orange, Glazes.Apricot),
        Glazed(ElementColor.Pink, Glazes.Rose),
        Glazed(ElementColor.Brown, Glazes.Clay),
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

    private static ElementColorData Glazed(ElementColor color, Glaze glaze) =>
        new() { Color = color, Colors = ColorInfo.Glazed(glaze).Colors };
}
