namespace Lexora.Kit;

public static class ColourExtensions
{
    /// <summary>The colour that lies <paramref name="part"/> of the way to another.</summary>
    public static SKColor Mix(this SKColor colour, SKColor other, float part)
    {
        byte Channel(byte from, byte to) => (byte)MathF.Round(from + (to - from) * part, MidpointRounding.AwayFromZero);
        return new(
            Channel(colour.Red, other.Red),
            Channel(colour.Green, other.Green),
            Channel(colour.Blue, other.Blue),
            Channel(colour.Alpha, other.Alpha)
        );
    }

    public static SKColor Fade(this SKColor colour, float opacity) =>
        colour.WithAlpha((byte)MathF.Round(opacity * 255));
}
