namespace Lexora.Kit;

/// <summary>Makes its box as wide as its text, up to a maximum width at which the text wraps.</summary>
public sealed class VexTextCustomPreferredWidth : LayoutGroup
{
    public float MaxWidth { get; init; } = 600;

    private Label Text => field ??= Get<Label>()!;

    public override void Arrange() =>
        Box.Size = Box.Size with { X = Math.Min(TextLayout.Measure(Text.Text, Text.Style).Width, MaxWidth) };
}
