using System.Text.RegularExpressions;

namespace Lexora.Kit;

/// <summary>
/// Arranges its children side by side and centers them. In right-to-left languages the first child is on the right.
/// </summary>
public sealed partial class Line : LayoutGroup
{
    public float Spacing { get; init; }

    public Padding Padding { get; init; }

    /// <summary>
    /// The child with the text. It becomes as wide as its text, but shrinks if there isn't enough space.
    /// </summary>
    public SceneObject? Text { get; init; }

    /// <summary>
    /// Whether to reserve the width of the widest digits, so that the layout doesn't jump while numbers change.
    /// </summary>
    public bool HasFixedDigitWidth { get; init; }

    /// <summary>
    /// Whether the text takes all remaining space, so that the other children are at the ends of the line.
    /// </summary>
    public bool IsSpread { get; init; }

    /// <summary>Adapts the width of the box to its children.</summary>
    public bool FitsContent { get; init; }

    public override void Arrange()
    {
        var children = ArrangedChildren().ToList();
        if (FitsContent)
        {
            var gaps = Spacing * Math.Max(0, children.Count - 1);
            Box.Size = Box.Size with { X = children.Sum(static child => child.Box.Width) + gaps + Padding.Size.X };
        }

        var room = Box.Width - Padding.Size.X - Spacing * (children.Count - 1);
        if (Text?.Get<Label>() is { } label && children.Contains(Text))
        {
            var rest = room - children.Where(child => child != Text).Sum(static child => child.Box.Width);
            var need =
                MathF.Ceiling(
                    TextLayout
                        .Measure(HasFixedDigitWidth ? Digit().Replace(label.Text, "0") : label.Text, label.Style)
                        .Width
                ) + 1;
            Text.Box.Size = new(IsSpread ? rest : Math.Min(rest, need), Box.Height - Padding.Size.Y);
        }

        var position = Padding.Left + (room - children.Sum(static child => child.Box.Width)) / 2;
        var middle = Padding.ShiftAt(new(0, 0.5f)).Y;
        foreach (var child in children)
        {
            var width = child.Box.Width;
            var center = position + width / 2;
            Place(child, new(0, 0.5f), new(Locally.IsRightToLeft ? Box.Width - center : center, middle));
            position += width + Spacing;
        }
    }

    protected override void OnCreated() => Subscribe(Arrange, Locally.ObserveLanguage, Locally.StopObservingLanguage);

    [GeneratedRegex("[0-9]")]
    private static partial Regex Digit();
}
