namespace Lexora.Kit;

public static class ColorExtensions
{
    /// <summary>Blends two colors. <paramref name="part"/> is the share of the other color, 0 to 1.</summary>
    public static SKColor Mix(this SKColor color, SKColor other, float part)
    {
        byte Channel(byte from, byte to) => (byte)MathF.Round(from + (to - from) * part, MidpointRounding.AwayFromZero);
        return new(
            Channel(color.Red, other.Red),
            Channel(color.Green, other.Green),
            Channel(color.Blue, other.Blue),
            Channel(color.Alpha, other.Alpha)
        );
    }

    /// <summary>
    /// Returns the contrast of two opaque colors as defined by WCAG, from 1 to 21. Texts need at least 4.5, and shapes
    /// that carry information 3.
    /// </summary>
    public static float ContrastWith(this SKColor color, SKColor other)
    {
        var first = GetLuminance(color);
        var second = GetLuminance(other);
        return (Math.Max(first, second) + 0.05f) / (Math.Min(first, second) + 0.05f);
    }

    public static SKColor Fade(this SKColor color, float opacity) => color.WithAlpha((byte)MathF.Round(opacity * 255));

    private static float GetLuminance(SKColor color) =>
        0.2126f * Linear(color.Red) + 0.7152f * Linear(color.Green) + 0.0722f * Linear(color.Blue);

    private static float Linear(byte channel)
    {
        var value = channel / 255f;
        return value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);
    }
}
