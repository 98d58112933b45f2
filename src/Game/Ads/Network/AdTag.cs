namespace Lexora.Services;

/// <summary>A small label on an ad, such as "Advert" or "Reward ready".</summary>
public static class AdTag
{
    private const float MinTextSize = 28;

    /// <summary>Builds a tag that fits its text.</summary>
    /// <param name="icon">Optional icon before the text.</param>
    public static SceneObject Build(Box box, string words, SKColor color, SKColor ink, string icon = "")
    {
        var height = box.Size.Y;
        var style = TextStyles.Badge with { Size = Math.Max(MinTextSize, 0.42f * height), Fill = ink };
        var text = Caption.Build(Box.Sized(0, height), words, style);
        text.Add(new VexTextCustomPreferredWidth());
        var tag = new SceneObject("Tag")
        {
            box,
            new Shape(Bodies.Flat(color)),
            new Line
            {
                FitsContent = true,
                Spacing = 0.16f * height,
                Padding = new(0.45f * height, 0, 0.45f * height, 0),
            },
        };
        if (icon.Length > 0)
        {
            tag.Add(new("Icon") { Box.Square(0.5f * height), new Picture(icon, ink) });
        }

        tag.Add(text);
        return tag;
    }
}
