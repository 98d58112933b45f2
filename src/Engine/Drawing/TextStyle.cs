using SkiaSharp;

namespace Lexora.Engine;

/// <summary>How a text looks and how it lies in its box.</summary>
public sealed record TextStyle
{
    public float Size { get; init; } = 46;
    public SKFontStyleWeight Weight { get; init; } = SKFontStyleWeight.Bold;
    public Fill Fill { get; init; } = SKColors.Black;
    public SKTextAlign Align { get; init; } = SKTextAlign.Center;

    /// <summary>Room between letters, as a part of the size.</summary>
    public float Spacing { get; init; }

    /// <summary>From one baseline to the next, as a part of the size.</summary>
    public float LineHeight { get; init; } = 1.2f;

    /// <summary>The most lines that the text may take; 0 for as many as it needs.</summary>
    public int Lines { get; init; }

    /// <summary>Makes the lines of a paragraph about as long as each other, and lets them end with a sentence where that takes no more of them.</summary>
    public bool IsBalanced { get; init; }

    /// <summary>Smaller sizes to try, largest first, when the text does not fit its box.</summary>
    public FontSizeSteps? Steps { get; init; }
    public Edge Outline { get; init; }
    public Shadow Shadow { get; init; }
}
