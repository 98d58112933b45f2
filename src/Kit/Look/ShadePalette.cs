namespace Lexora.Kit;

/// <summary>Named colors with their shades. The colors of categories come from the settings instead.</summary>
public static class ShadePalette
{
    public static readonly ColorShades Coral = 0xF28C74;
    public static readonly ColorShades Apricot = 0xF3A95C;
    public static readonly ColorShades Honey = 0xEFC64F;
    public static readonly ColorShades Fern = 0x7CC07E;
    public static readonly ColorShades Lagoon = 0x55BFB2;
    public static readonly ColorShades Sky = 0x6DB9E8;
    public static readonly ColorShades Iris = 0x96A4F0;
    public static readonly ColorShades Orchid = 0xC692E2;
    public static readonly ColorShades Rose = 0xF192B4;
    public static readonly ColorShades Clay = 0xC9A082;
    public static readonly ColorShades Pebble = 0x9FB3BF;

    public static readonly ColorShades Ruby = 0xE0667C;
    public static readonly ColorShades Ocean = 0x5C93CF;

    /// <summary>The colors of the ring that marks color levels.</summary>
    public static readonly IReadOnlyList<SKColor> MarkerColors =
    [
        Coral.Medium,
        Honey.Medium,
        Fern.Medium,
        Sky.Medium,
        Orchid.Medium,
        Clay.Medium,
    ];
}
