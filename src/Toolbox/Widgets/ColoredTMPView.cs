namespace Vex.ColorSystem;

/// <summary>Colors a text or its outline with colors of the palette.</summary>
public sealed class ColoredTMPView : ColoredElementView
{
    public ColoredTextType TextType { get; init; }

    /// <summary>
    /// Bottom color of a gradient text. Only used if <see cref="ColoredElementView.IsOverrideColor"/> is set.
    /// </summary>
    public ElementColor OverrideColor2 { get; init; }

    /// <summary>Does nothing: only colors of the palette are supported.</summary>
    public override void TryColor(SKColor color) { }

    public override void TryColor(ElementColor elementColor)
    {
        var palette = ColorSystemController.Instance;
        var color = palette.GetColorData(IsOverrideColor ? OverrideColor : elementColor);
        var hasOwnBottomColor = IsOverrideColor && TextType == ColoredTextType.Gradient;
        Color(color, hasOwnBottomColor ? palette.GetColorData(OverrideColor2) : color);
    }

    public override void TryColor(ElementColorData colorData)
    {
        if (!IsOverrideColor)
        {
            Color(colorData, colorData);
        }
    }

    private void Color(ElementColorData? color, ElementColorData? bottomColor)
    {
        var label = Get<Label>()!;
        var style = label.Style;
        label.Style = TextType switch
        {
            ColoredTextType.Gradient => style with
            {
                Fill = new(color.GetColor(ColorType.TextGradient1), bottomColor.GetColor(ColorType.TextGradient2)),
            },
            ColoredTextType.Outline => style with
            {
                Outline = style.Outline with { Color = color.GetColor(ColorType) },
            },
            _ => style with { Fill = color.GetColor(ColorType) },
        };
    }
}
