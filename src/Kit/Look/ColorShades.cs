namespace Lexora.Kit;

/// <summary>A color with its shades, which are derived from the medium one.</summary>
public readonly record struct ColorShades(SKColor Medium)
{
    public SKColor Light => Medium.Mix(SKColors.White, 0.68f);
    public SKColor Dark => Medium.Mix(SKColors.Black, 0.32f);
    public SKColor Text => Medium.Mix(SKColors.Black, 0.75f);

    /// <summary>Upper color of a gradient that ends in the medium shade.</summary>
    public SKColor Sheen => Medium.Mix(SKColors.White, 0.14f);

    public static implicit operator ColorShades(uint color) => new(0xFF000000 | color);
}
