/*
 * Holds the category colours as static fields, which are filled in from top to bottom. The named
 * colours must therefore stay above the lists that use them, or the lists would take default
 * values.
 */
namespace Lexora.Kit;

/// <summary>
/// The category colours: four schemes of twelve in the same order, and those that picture categories always keep.
/// </summary>
public static class Glazes
{
    public static readonly Glaze Coral = 0xF28C74;
    public static readonly Glaze Apricot = 0xF3A95C;
    public static readonly Glaze Honey = 0xEFC64F;
    public static readonly Glaze Pistachio = 0xB4CC62;
    public static readonly Glaze Fern = 0x7CC07E;
    public static readonly Glaze Lagoon = 0x55BFB2;
    public static readonly Glaze Sky = 0x6DB9E8;
    public static readonly Glaze Iris = 0x96A4F0;
    public static readonly Glaze Orchid = 0xC692E2;
    public static readonly Glaze Rose = 0xF192B4;
    public static readonly Glaze Clay = 0xC9A082;
    public static readonly Glaze Pebble = 0x9FB3BF;

    public static readonly Glaze Ruby = 0xE0667C;
    public static readonly Glaze Moss = 0x5FA88A;
    public static readonly Glaze Ocean = 0x5C93CF;
    public static readonly Glaze Plum = 0xA57BC9;

    /// <summary>
    /// A colour's place in its row matters: index 4, for example, is a green in all four schemes
    /// (0x7CC07E, 0x6DC28A, 0x8BBD72, 0x5FC396). Keep the rows equally long and in the same order,
    /// so that an index stays valid and keeps its hue in another scheme.
    /// </summary>
    public static readonly IReadOnlyList<IReadOnlyList<Glaze>> Schemes =
    [
        [Coral, Apricot, Honey, Pistachio, Fern, Lagoon, Sky, Iris, Orchid, Rose, Clay, Pebble],
        [0xF08F67, 0xEBAE55, 0xE2CC52, 0xA4D06F, 0x6DC28A, 0x50BEBC, 0x78B6EC, 0xA2A0EE, 0xCF8FD9, 0xF492A7, 0xC5A27F, 0xA1B2C0],
        [0xF38A82, 0xF9A466, 0xFAC051, 0xC3C757, 0x8BBD72, 0x5DBFA7, 0x63BCE2, 0x8AA8F1, 0xBC96EA, 0xEC93C1, 0xCC9E86, 0x9DB4BD],
        [0xEC935C, 0xE4B251, 0xD6D158, 0x95D47B, 0x5FC396, 0x4FBDC5, 0x82B3EF, 0xAC9DEA, 0xD78CCF, 0xF6929C, 0xC2A47C, 0xA3B1C1],
    ];

    /// <summary>
    /// None of these four values occurs in a scheme.
    /// </summary>
    public static readonly IReadOnlyList<Glaze> Pictures = [Ruby, Moss, Ocean, Plum];

    /// <summary>What the player paints with on colour levels.</summary>
    public static readonly IReadOnlyList<Glaze> Markers = [Coral, Honey, Fern, Sky, Orchid, Clay];
}
