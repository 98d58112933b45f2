namespace Lexora.Shop;

/// <summary>A wide shop entry with a picture, two lines of text and a button.</summary>
internal static class ShopOfferPanel
{
    public const float Height = 190;

    /// <summary>Height of the title and one line of text.</summary>
    public const float LinesHeight = 130;

    private static readonly TextStyle Heading = TextStyles.Row with { Size = 50, Weight = SKFontStyleWeight.ExtraBold };
    private static readonly TextStyle Words = TextStyles.Small with
    {
        Size = 38,
        Align = SKTextAlign.Left,
        MaxLines = 1,
    };

    /// <param name="action">
    /// The objects on the right side of the panel, such as a button. They have a width of 250 units.
    /// </param>
    public static SceneObject Build(
        SKColor color,
        string picture,
        SKColor ink,
        SceneObject title,
        SceneObject text,
        params SceneObject[] action
    )
    {
        var end = new SceneObject("Action") { Box.Sized(250, 120) };
        Array.ForEach(action, end.Add);
        var lines = new SceneObject("Lines") { Box.Sized(440, LinesHeight), title, text };
        return new("Offer")
        {
            Box.Sized(912, Height),
            new Shape(Bodies.Flat(color, 44)),
            new Line { Spacing = 28, Padding = new(36, 0, 36, 0) },
            new SceneObject("Picture") { Box.Square(112), new Picture(picture, ink) },
            lines,
            end,
        };
    }

    public static SceneObject Title(string words) => Caption.Build(Box.Sized(440, 66, Anchor.Top), words, Heading);

    public static SceneObject Text(string words = "") => Caption.Build(Box.Sized(440, 56, Anchor.Bottom), words, Words);
}
