/*
 * Compares the game's text and shape colours with the backgrounds they appear on. Each test pairs
 * colours from the palette, the surface styles or the level modes and hands them to AssertContrast
 * with the minimum for texts or for shapes. The lists are written by hand except for the modes, so
 * a new colour is checked only after it is added here.
 */
namespace Lexora.Kit.Tests;

/// <summary>Checks that texts and important shapes stand out from their backgrounds.</summary>
public sealed class ContrastTests
{
    private const float MinForTexts = 4.5f;
    private const float MinForShapes = 3;

    /// <summary>
    /// Each entry yields two styles in the test of labels, a coloured and a hinted one, so these 13
    /// shades add 26 styles.
    /// </summary>
    private static readonly IReadOnlyList<ColorShades> Shades =
    [
        ShadePalette.Coral,
        ShadePalette.Apricot,
        ShadePalette.Honey,
        ShadePalette.Fern,
        ShadePalette.Lagoon,
        ShadePalette.Sky,
        ShadePalette.Iris,
        ShadePalette.Orchid,
        ShadePalette.Rose,
        ShadePalette.Clay,
        ShadePalette.Pebble,
        ShadePalette.Ruby,
        ShadePalette.Ocean,
    ];

    [Fact]
    public void Texts_on_cards_are_readable()
    {
        SKColor[] cards = [Palette.Paper, Palette.Cream, Palette.Panel, Palette.Mint, Palette.Ice, Palette.Butter];
        // Every text colour has to work on every card, which makes 4 × 6 = 24 pairs.
        foreach (var text in (SKColor[])[Palette.Ink, Palette.InkSoft, Palette.LeafText, Palette.EmberText])
        {
            Assert.All(cards, card => AssertContrast(text, card, MinForTexts));
        }

        // Here the roles are reversed: these colours are the background of white text.
        foreach (var color in (SKColor[])[Palette.Leaf, Palette.Berry])
        {
            AssertContrast(SKColors.White, color, MinForTexts);
        }
    }

    [Fact]
    public void Labels_of_buttons_and_tiles_are_readable()
    {
        SurfaceStyle[] styles =
        [
            SurfaceStyle.Porcelain,
            SurfaceStyle.HardLevel,
            SurfaceStyle.Target,
            SurfaceStyle.Refused,
            SurfaceStyle.Boarded,
            SurfaceStyle.Sun,
            SurfaceStyle.Leaf,
            SurfaceStyle.Disabled,
            SurfaceStyle.Linen,
            SurfaceStyle.Night,
            .. Mode.OfLevels.Select(SurfaceStyle.Of),
            .. Shades.SelectMany(static shades => new[] { SurfaceStyle.Colored(shades), SurfaceStyle.Hinted(shades) }),
        ];
        Assert.All(styles, static style =>
        {
            // The face runs between two colours, and the label has to be readable on both ends.
            AssertContrast(style.Text, style.Face.From, MinForTexts);
            AssertContrast(style.Text, style.Face.To, MinForTexts);
        });
    }

    [Fact]
    public void Texts_of_each_level_type_are_readable() => Assert.All(Mode.OfLevels, static mode =>
        {
            AssertContrast(mode.Text, mode.Card, MinForTexts);
            AssertContrast(mode.TagText, mode.Tag, MinForTexts);
        });

    [Fact]
    public void Unselected_options_and_switches_are_visible() =>
        AssertContrast(Palette.SwitchedOff, Palette.Panel, MinForShapes);

    private static void AssertContrast(SKColor color, SKColor background, float min)
    {
        var contrast = color.ContrastWith(background);
        Assert.True(contrast >= min, $"{color} on {background} has a contrast of {contrast:0.00} instead of {min}");
    }
}
