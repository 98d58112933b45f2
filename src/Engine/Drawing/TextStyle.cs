using SkiaSharp;

namespace Lexora.Engine;

/// <summary>The look of a text, and how it is fitted and aligned in its box.</summary>
public sealed record TextStyle
{
    public float Size { get; init; } = 46;
    public SKFontStyleWeight Weight { get; init; } = SKFontStyleWeight.Bold;
    public Fill Fill { get; init; } = SKColors.Black;
    public SKTextAlign Align { get; init; } = SKTextAlign.Center;

    /// <summary>Letter spacing, relative to the font size.</summary>
    public float LetterSpacing { get; init; }

    /// <summary>Distance from one baseline to the next, relative to the font size.</summary>
    public float LineHeight { get; init; } = 1.2f;

    /// <summary>Maximum number of lines; 0 for no limit.</summary>
    public int MaxLines { get; init; }

    /// <summary>
    /// Makes the lines of a paragraph about equally long. Each sentence starts on a new line if that needs no
    /// additional line.
    /// </summary>
    public bool IsBalanced { get; init; }

    /// <summary>Smaller font sizes to try if the text doesn't fit its box.</summary>
    public FontSizeSteps? SmallerSizes { get; init; }
    public Edge Outline { get; init; }
    public Shadow Shadow { get; init; }
}
