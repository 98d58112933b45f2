namespace Lexora.Kit;

/// <summary>The game's text styles.</summary>
public static class TextStyles
{
    private static readonly FontSizeSteps Steps = new(0.9f, 96, 88, 80, 72, 68, 62, 58, 54, 50, 46, 42, 38, 35, 32, 29);

    public static readonly TextStyle Result = Heading(96);
    public static readonly TextStyle Title = Heading(72);
    public static readonly TextStyle Moves = Heading(68);
    public static readonly TextStyle Badge = Heading(34) with { Fill = SKColors.White };
    public static readonly TextStyle Category = Heading(42) with { LetterSpacing = 0.08f };
    public static readonly TextStyle Tag = Heading(28) with { LetterSpacing = 0.12f };

    public static readonly TextStyle Word = new()
    {
        Size = 50,
        Fill = Palette.Ink,
        LetterSpacing = 0.02f,
        LineHeight = 0.96f,
        MaxLines = 2,
        SmallerSizes = Steps,
    };
    public static readonly TextStyle Chip = Word with { Size = 46, Fill = Palette.RevealedInk, MaxLines = 1 };

    public static readonly TextStyle Row = new()
    {
        Size = 46,
        Fill = Palette.Ink,
        MaxLines = 1,
        SmallerSizes = Steps,
        Align = SKTextAlign.Left,
    };

    /// <summary>Sentences in speech bubbles and ads.</summary>
    public static readonly TextStyle Sentence = Row with
    {
        Size = 50,
        MaxLines = 2,
        IsBalanced = true,
        Align = SKTextAlign.Center,
    };
    public static readonly TextStyle Help = new()
    {
        Size = 42,
        Weight = SKFontStyleWeight.SemiBold,
        Fill = Palette.InkSoft,
    };
    public static readonly TextStyle Paragraph = Help with { SmallerSizes = Steps, IsBalanced = true };
    public static readonly TextStyle Small = Help with { Size = 34 };

    /// <summary>Returns the style for a word on a tile.</summary>
    public static TextStyle WordFor(string text) => IsCaseless(text) ? Word with { Size = 62 } : Word;

    /// <summary>Returns the style for the name of a category.</summary>
    public static TextStyle CategoryFor(string name) => IsCaseless(name) ? Category with { Size = 48 } : Category;

    /// <summary>
    /// Whether the text's script has no capitals, like Arabic. Its letters look smaller than capitals of the same size.
    /// </summary>
    public static bool IsCaseless(string text) =>
        text.Any(static letter => char.GetUnicodeCategory(letter) == UnicodeCategory.OtherLetter);

    /// <summary>Returns the text style of a button. Buttons that share a line have smaller texts.</summary>
    public static TextStyle Button(SurfaceStyle style, float height, bool isHalf = false) =>
        Heading(MathF.Round((isHalf ? 0.36f : 0.45f) * height)) with
        {
            Fill = style.Text,
        };

    private static TextStyle Heading(float size) =>
        new()
        {
            Size = size,
            Weight = SKFontStyleWeight.ExtraBold,
            Fill = Palette.Ink,
            MaxLines = 1,
            SmallerSizes = Steps,
        };
}
