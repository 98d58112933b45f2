using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>The look of one category as it stands in the settings: the glaze from which the rest of it follows.</summary>
[JsonConverter(typeof(ColorShadesConverter))]
public sealed class CategoryColorInfoSO
{
    public CategoryColorInfo info = new();

    public static CategoryColorInfoSO Of(SKColor shades) =>
        new()
        {
            info = new()
            {
                color = ColorInfo.FromShades(new(shades)),
                tile = shades.ToString(),
                category = shades.ToString(),
            },
        };
}
