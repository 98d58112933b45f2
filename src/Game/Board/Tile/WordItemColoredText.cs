namespace Lexora.Gameplay;

/// <summary>Text in a configurable color, for example that of a category.</summary>
public sealed class WordItemColoredText : ColoredElementView
{
    public string text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    private Label Label => field ??= Get<Label>()!;

    public void SetText(string text) => this.text = text;

    /// <summary>Sets whether the text may be bold. False for languages that are hard to read in bold.</summary>
    public void CanShowBold(bool canShow)
    {
        if (!canShow)
        {
            Label.Style = Label.Style with { Weight = SKFontStyleWeight.Normal };
        }
    }

    public override void TryColor(SKColor color) => Label.Style = Label.Style with { Fill = color };
}
