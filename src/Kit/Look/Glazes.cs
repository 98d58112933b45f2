namespace Lexora.Kit;

/// <summary>Glazes that the game asks for by name. The categories have theirs from the settings.</summary>
public static class Glazes
{
    public static readonly Glaze Coral = 0xF28C74;
    public static readonly Glaze Apricot = 0xF3A95C;
    public static readonly Glaze Honey = 0xEFC64F;
    public static readonly Glaze Fern = 0x7CC07E;
    public static readonly Glaze Lagoon = 0x55BFB2;
    public static readonly Glaze Sky = 0x6DB9E8;
    public static readonly Glaze Iris = 0x96A4F0;
    public static readonly Glaze Orchid = 0xC692E2;
    public static readonly Glaze Rose = 0xF192B4;
    public static readonly Glaze Clay = 0xC9A082;
    public static readonly Glaze Pebble = 0x9FB3BF;

    public static readonly Glaze Ruby = 0xE0667C;
    public static readonly Glaze Ocean = 0x5C93CF;

    /// <summary>The sign of colour levels: one colour for each marker.</summary>
    public static readonly IReadOnlyList<SKColor> OfMarkers =
    [
        Coral.Medium,
        Honey.Medium,
        Fern.Medium,
        Sky.Medium,
        Orchid.Medium,
        Clay.Medium,
    ];
}
