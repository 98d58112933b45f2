namespace Lexora.Kit.Tests;

public sealed class LookTests
{
    [Fact]
    public void Glazes_follow_from_their_medium_shade() =>
        Assert.Equal(
            (new SKColor(0xFFFBDAD3), new SKColor(0xFFA55F4F), new SKColor(0xFF3D231D)),
            (Glazes.Coral.Light, Glazes.Coral.Dark, Glazes.Coral.Text)
        );

    [Fact]
    public void Words_can_be_read_on_every_glaze() => Assert.All(GlazesOfCategories(), glaze =>
        {
            Assert.InRange(Contrast(glaze.Text, glaze.Medium), 4.5, 21);
            Assert.InRange(Contrast(Palette.RevealedInk, glaze.Medium), 4.5, 21);
            Assert.InRange(Contrast(Palette.RevealedInk, glaze.Light), 4.5, 21);
        });

    [Fact]
    public void Every_icon_stands_in_its_box() => Assert.All(Icons.Names, name =>
        {
            var ink = Engine.Pictures.Bounds(name, new(-50, -50, 50, 50));
            Assert.InRange(Math.Max(ink.Width, ink.Height), 20, 400);

            // The lid of a gift lies where it does on the box.
            Assert.InRange(Math.Abs(ink.MidX) + Math.Abs(ink.MidY), 0, name == "gift lid" ? 24 : 20);
        });

    private static IEnumerable<Glaze> GlazesOfCategories() =>
        from scheme in ConfigController.GetEditorConfig<ColorConfig>().categoryColorGroups
        from look in scheme.categoryColorInfo.Concat(scheme.picCategoryColorInfo)
        select new Glaze(look.info.color.GetColorByType(ColorType.Medium));

    private static double Contrast(SKColor one, SKColor other)
    {
        var (light, dark) = (Luminance(one), Luminance(other));
        return (Math.Max(light, dark) + 0.05) / (Math.Min(light, dark) + 0.05);
    }

    private static double Luminance(SKColor colour)
    {
        static double Linear(byte channel) =>
            channel / 255.0 is <= 0.04045 and var low ? low / 12.92 : Math.Pow((channel / 255.0 + 0.055) / 1.055, 2.4);
        return 0.2126 * Linear(colour.Red) + 0.7152 * Linear(colour.Green) + 0.0722 * Linear(colour.Blue);
    }
}
