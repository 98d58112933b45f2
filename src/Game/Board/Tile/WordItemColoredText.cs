namespace Lexora.Gameplay;

/// <summary>A text that takes the colour of a category.</summary>
public sealed class WordItemColoredText : ColoredElementView
{
    public string text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    private Label Label => field ??= Get<Label>()!;

    public void SetText(string text) => this.text = text;

    /// <summary>Some languages are only readable in the normal weight.</summary>
    public void CanShowBold(bool canShow)
    {
        if (!canShow)
        {
            Label.Style = Label.Style with { Weight = SKFontStyleWeight.Normal };
        }
    }

    public override void TryColor(SKColor color) => Label.Style = Label.Style with { Fill = color };
}
