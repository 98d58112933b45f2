/*
 * Checks the shipped look of the game as data, without playing a level. Colors are tested through
 * the shades that `ColorShades` derives from a single medium color, and icons through the bounds
 * of their drawn ink. `GlazesOfCategories` supplies the colors from the editor's `ColorConfig`, so
 * a new category color is covered as soon as it is in the config.
 */
namespace Lexora.Kit.Tests;

public sealed class LookTests
{
    [Fact]
    public void Light_and_dark_shades_of_a_palette_color_are_derived_from_its_medium_shade() =>
        Assert.Equal(
            (new SKColor(0xFFFBDAD3), new SKColor(0xFFA55F4F), new SKColor(0xFF3D231D)),
            (ShadePalette.Coral.Light, ShadePalette.Coral.Dark, ShadePalette.Coral.Text)
        );

    [Fact]
    public void Text_is_readable_on_every_category_color() => Assert.All(GlazesOfCategories(), shades =>
        {
            // A ratio of 4.5 is the usual accessibility minimum for normal text, and 21 is black
            // on white, the highest possible ratio.
            Assert.InRange(shades.Text.ContrastWith(shades.Medium), 4.5, 21);
            Assert.InRange(Palette.RevealedInk.ContrastWith(shades.Medium), 4.5, 21);
            Assert.InRange(Palette.RevealedInk.ContrastWith(shades.Light), 4.5, 21);
        });

    [Fact]
    public void Every_icon_is_centered_in_its_box() => Assert.All(Icons.Names, name =>
        {
            // The box is 100 units wide and centered on the origin, so the middle of the ink is
            // directly its offset from the center. The lower size limit also catches an icon that
            // draws next to nothing.
            var ink = Engine.Pictures.Bounds(name, new(-50, -50, 50, 50));
            Assert.InRange(Math.Max(ink.Width, ink.Height), 20, 400);

            // The gift lid may be further off-center, because it is drawn at its position on the gift box.
            Assert.InRange(Math.Abs(ink.MidX) + Math.Abs(ink.MidY), 0, name.EndsWith(" lid") ? 24 : 20);
        });

    private static IEnumerable<ColorShades> GlazesOfCategories() =>
        from scheme in ConfigController.GetEditorConfig<ColorConfig>().categoryColorGroups
        from look in scheme.categoryColorInfo.Concat(scheme.picCategoryColorInfo)
        select new ColorShades(look.info.color.GetColorByType(ColorType.Medium));
}
