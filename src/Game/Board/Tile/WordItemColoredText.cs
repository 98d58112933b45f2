namespace Lexora.Gameplay;

/// <summary>Text in the color of a category.</summary>
public sealed class WordItemColoredText : ColoredElementView
{
    public string text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    private Label Label => field ??= Get<Label>()!;

    public void SetText(string text) => this.text = text;

    /// <summary>Makes the text regular if the language is hard to read in bold.</summary>
    public void CanShowBold(bool canShow)
    {
        if (!canShow)
        {
            Label.Style = Label.Style with { Weight = SKFontStyleWeight.Normal };
        }
    }

    public override void TryColor(SKColor color) => Label.Style = Label.Style with { Fill = color };
}
