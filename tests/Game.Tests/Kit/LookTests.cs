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
            Assert.InRange(Contrast(shades.Text, shades.Medium), 4.5, 21);
            Assert.InRange(Contrast(Palette.RevealedInk, shades.Medium), 4.5, 21);
            Assert.InRange(Contrast(Palette.RevealedInk, shades.Light), 4.5, 21);
        });

    [Fact]
    public void Every_icon_is_centered_in_its_box() => Assert.All(Icons.Names, name =>
        {
            var ink = Engine.Pictures.Bounds(name, new(-50, -50, 50, 50));
            Assert.InRange(Math.Max(ink.Width, ink.Height), 20, 400);

            // The gift lid may be further off-center, because it is drawn at its position on the gift box.
            Assert.InRange(Math.Abs(ink.MidX) + Math.Abs(ink.MidY), 0, name == "gift lid" ? 24 : 20);
        });

    private static IEnumerable<ColorShades> GlazesOfCategories() =>
        from scheme in ConfigController.GetEditorConfig<ColorConfig>().categoryColorGroups
        from look in scheme.categoryColorInfo.Concat(scheme.picCategoryColorInfo)
        select new ColorShades(look.info.color.GetColorByType(ColorType.Medium));

    private static double Contrast(SKColor one, SKColor other)
    {
        var light = Luminance(one);
        var dark = Luminance(other);
        return (Math.Max(light, dark) + 0.05) / (Math.Min(light, dark) + 0.05);
    }

    private static double Luminance(SKColor color)
    {
        static double Linear(byte channel) =>
            channel / 255.0 is <= 0.04045 and var low ? low / 12.92 : Math.Pow((channel / 255.0 + 0.055) / 1.055, 2.4);
        return 0.2126 * Linear(color.Red) + 0.7152 * Linear(color.Green) + 0.0722 * Linear(color.Blue);
    }
}
