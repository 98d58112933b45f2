namespace Vex.ColorSystem;

/// <summary>A text whose letters, or their outline, take colours of the palette.</summary>
public sealed class ColoredTMPView : ColoredElementView
{
    public ColoredTextType TextType { get; init; }

    /// <summary>The lower end of the gradient of a text that keeps its own colours.</summary>
    public ElementColor OverrideColor2 { get; init; }

    /// <summary>A text is coloured from the palette only.</summary>
    public override void TryColor(SKColor color) { }

    public override void TryColor(ElementColor elementColor)
    {
        var palette = ColorSystemController.Instance;
        var color = palette.GetColorData(IsOverrideColor ? OverrideColor : elementColor);
        var hasOwnEnd = IsOverrideColor && TextType == ColoredTextType.Gradient;
        Color(color, hasOwnEnd ? palette.GetColorData(OverrideColor2) : color);
    }

    public override void TryColor(ElementColorData colorData)
    {
        if (!IsOverrideColor)
        {
            Color(colorData, colorData);
        }
    }

    private void Color(ElementColorData? color, ElementColorData? lower)
    {
        var label = Get<Label>()!;
        var style = label.Style;
        label.Style = TextType switch
        {
            ColoredTextType.Gradient => style with
            {
                Fill = new(color.GetColor(ColorType.TextGradient1), lower.GetColor(ColorType.TextGradient2)),
            },
            ColoredTextType.Outline => style with
            {
                Outline = style.Outline with { Color = color.GetColor(ColorType) },
            },
            _ => style with { Fill = color.GetColor(ColorType) },
        };
    }
}
