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

    public static SKColor Fade(this SKColor color, float opacity) => color.WithAlpha((byte)MathF.Round(opacity * 255));
}
