/*
 * Checks how a ColoredStructureView passes its color on to the views below it. Build puts one
 * structure with a plain text, a text with its own colors and a shape on the stage, and the tests
 * then read the fills of these shared fields. Later color changes go through SetCustomColor and
 * are checked without running the stage again.
 */
namespace Lexora.Toolbox.Tests;

public sealed class ColorSystemTests : StageTest
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so these views start without colors
    /// from another test.
    /// </summary>
    private readonly Label plain = new();
    private readonly Label kept = new();
    private readonly Shape shape = new();

    [Fact]
    public void ColoredStructureView_colors_all_views_except_those_with_a_color_override()
    {
        var structure = Build(ElementColor.Green);
        Assert.Equal((ShadePalette.Fern.Text, ShadePalette.Fern.Medium), (plain.Style.Fill.From, shape.Body.Fill.From));
        // The second gradient end follows OverrideColor2, where Blue gives the Sky palette. The
        // first end has no override color set and comes out as Coral. Neither takes the Fern shade
        // of the structure.
        Assert.Equal(new(ShadePalette.Coral.Text, ShadePalette.Sky.Text), kept.Style.Fill);

        structure.SetCustomColor(
            new()
            {
                Colors =
                [
                    new() { Type = ColorType.Medium, Color = SKColors.Teal },
                    new() { Type = ColorType.TextGradient1, Color = SKColors.Navy },
                ],
            }
        );
        Assert.Equal((SKColors.Navy, SKColors.Teal), (plain.Style.Fill.From, shape.Body.Fill.From));
        Assert.Equal(ShadePalette.Coral.Text, kept.Style.Fill.From);
    }

    [Fact]
    public void Undefined_shade_of_a_custom_color_is_shown_as_white_and_logged()
    {
        var structure = Build(ElementColor.Custom);
        // Only TextGradient1 is defined, but the shape asks for Medium. The error names Pink, the
        // color given here, and not Custom.
        structure.SetCustomColor(
            new() { Color = ElementColor.Pink, Colors = [new() { Type = ColorType.TextGradient1 }] }
        );
        Assert.Equal(SKColors.White, shape.Body.Fill.From);
        Assert.Equal(["Color type Medium not found for color Pink in ColorSystemReferencesConfig."], TakeErrors());
    }

    private ColoredStructureView Build(ElementColor color)
    {
        var structure = new ColoredStructureView { Color = color };
        Stage.Root.Add(
            new SceneObject("Structure")
            {
                structure,
                new SceneObject("Plain")
                {
                    plain,
                    new ColoredTMPView { ColorType = ColorType.TextGradient1 },
                },
                new SceneObject("Kept")
                {
                    kept,
                    new ColoredTMPView
                    {
                        TextType = ColoredTextType.Gradient,
                        IsOverrideColor = true,
                        OverrideColor2 = ElementColor.Blue,
                    },
                },
                new SceneObject("Shape")
                {
                    shape,
                    new ColoredImageView { ColorType = ColorType.Medium },
                },
            }
        );
        // The first colors are in place only after the stage has run.
        Run();
        return structure;
    }
}
