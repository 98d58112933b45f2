namespace Lexora.Kit;

/// <summary>The colour of a category: all its shades follow from the medium one.</summary>
public readonly record struct ColorShades(SKColor Medium)
{
    public SKColor Light => Medium.Mix(SKColors.White, 0.68f);
    public SKColor Dark => Medium.Mix(SKColors.Black, 0.32f);
    public SKColor Text => Medium.Mix(SKColors.Black, 0.75f);

    /// <summary>The top of a glazed face, which ends in the medium shade.</summary>
    public SKColor Sheen => Medium.Mix(SKColors.White, 0.14f);

    public static implicit operator ColorShades(uint color) => new(0xFF000000 | color);
}
