using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>The look of one category as it stands in the settings: the glaze from which the rest of it follows.</summary>
[JsonConverter(typeof(GlazeConverter))]
public sealed class CategoryColorInfoSO
{
    public CategoryColorInfo info = new();

    public static CategoryColorInfoSO Of(SKColor glaze) =>
        new()
        {
            info = new()
            {
                color = ColorInfo.Glazed(new(glaze)),
                tile = glaze.ToString(),
                category = glaze.ToString(),
            },
        };
}
