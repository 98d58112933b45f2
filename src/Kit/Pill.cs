namespace Lexora.Kit;

/// <summary>Makes its box as wide as its text, but never narrower than it is high.</summary>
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

    /// <summary>Builds a badge with a number or a symbol for the corner of a button.</summary>
    public static SceneObject Badge(string text, SKColor? color = null, float x = -14, float y = -8) =>
        new("Badge")
        {
            Corner(52, x, y),
            new Shape(Bodies.Badge(color ?? Palette.Berry)),
            new Label(text, TextStyles.Badge),
            new Pill { Margin = 14 },
        };

    /// <summary>Builds a label in capitals for the edge of a card or button.</summary>
    public static SceneObject Tag(Box box, string words, SKColor? color = null, SKColor? text = null) =>
        new("Tag")
        {
            box,
            new Shape(Bodies.Flat(color ?? Palette.Berry)),
            new Label(words, TextStyles.Tag with { Fill = text ?? SKColors.White }),
            new Caption { Words = words, IsInCapitals = true },
            new Pill { Margin = 22 },
        };

    /// <summary>Returns a box near the upper right corner of its parent.</summary>
    public static Box Corner(float height, float x = -14, float y = -8) =>
        Box.Square(height, Anchor.TopRight with { Pivot = new(0.5f) }, x, y);
}
