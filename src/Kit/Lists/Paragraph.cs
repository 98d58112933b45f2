namespace Lexora.Kit;

/// <summary>
/// Sets the height of a text's box to the height of the text, so that cards and lists can adapt to it.
/// </summary>
public sealed class Paragraph : LayoutGroup
{
    public static SceneObject Build(float width, string words, TextStyle? style = null)
    {
        var text = Caption.Build(Box.Sized(width, 0), words, style ?? TextStyles.Paragraph);
        text.Add(new Paragraph());
        return text;
    }

    public override void Arrange()
    {
        var label = Get<Label>()!;
        Box.Size = Box.Size with { Y = MathF.Ceiling(TextLayout.Measure(label.Text, label.Style, Box.Width).Height) };
    }
}
