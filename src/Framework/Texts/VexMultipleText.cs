using SkiaSharp;

namespace Vex.Locally;

/// <summary>Several labels with the same text, for example a text and its shadow.</summary>
public sealed class VexMultipleText : VexMultiple<Label>
{
    public string text
    {
        get => Texts[0].Text;
        set
        {
            foreach (var label in Texts)
            {
                label.Text = value;
            }
        }
    }

    public SKColor color
    {
        get => Texts[0].Style.Fill.From;
        set
        {
            foreach (var label in Texts)
            {
                label.Style = label.Style with { Fill = value };
            }
        }
    }

    public void SetText(string text) => this.text = text;

    /// <summary>Changes the color of the first label only. The others, such as a shadow, keep their color.</summary>
    public void SetColor(SKColor color) => Texts[0].Style = Texts[0].Style with { Fill = color };

    public void CanShowBold(bool canShowBold)
    {
        if (canShowBold)
        {
            return;
        }

        foreach (var label in Texts)
        {
            label.Style = label.Style with { Weight = SKFontStyleWeight.Normal };
        }
    }
}
