using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>
/// The colors of one category as they are stored in the settings: a single color from which all others are derived.
/// </summary>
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
