namespace Lexora.Kit;

/// <summary>Makes its box as wide as the text on it needs, and never narrower than high.</summary>
public sealed class Pill : LayoutGroup
{
    public required float Margin { get; init; }

    public override void Arrange()
    {
        var label = Get<Label>()!;
        Box.Size = new(
            Math.Max(Box.Size.Y, TextLayout.Measure(label.Text, label.Style).Width + 2 * Margin),
            Box.Size.Y
        );
    }

    /// <summary>A number or a sign on the corner of something that waits for the player.</summary>
    public static SceneObject Badge(string text, SKColor? color = null, float x = -14, float y = -8) =>
        new("Badge")
        {
            Corner(52, x, y),
            new Shape(Bodies.Badge(color ?? Palette.Berry)),
            new Label(text, TextStyles.Badge),
            new Pill { Margin = 14 },
        };

    /// <summary>A word in capitals on the edge of something special.</summary>
    public static SceneObject Tag(Box box, string words, SKColor? color = null, SKColor? text = null) =>
        new("Tag")
        {
            box,
            new Shape(Bodies.Flat(color ?? Palette.Berry)),
            new Label(words, TextStyles.Tag with { Fill = text ?? SKColors.White }),
            new Caption { Words = words, IsInCapitals = true },
            new Pill { Margin = 22 },
        };

    /// <summary>A small thing of this height whose middle lies near the upper right corner of another.</summary>
    public static Box Corner(float height, float x = -14, float y = -8) =>
        Box.Square(height, Anchor.TopRight with { Pivot = new(0.5f) }, x, y);
}
