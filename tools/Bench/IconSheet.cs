/*
 * Arranges the icons in a grid of ten columns, each in a cell with a square background and its
 * name below, for checking them by eye.
 */
namespace Lexora.Bench;

/// <summary>A sheet of 2000 x 1920 pixels with all icons and their names.</summary>
internal static class IconSheet
{
    public static SceneObject Build()
    {
        var sheet = new SceneObject("Sheet") { new Shape(Bodies.Flat(Palette.Panel, 0)) };
        foreach (var (index, name) in Icons.Names.Index())
        {
            sheet.Add(
                new SceneObject(name)
                {
                    Box.At(20 + index % 10 * 196, 20 + index / 10 * 230, 196, 230),
                    new SceneObject("Icon")
                    {
                        Box.At(38, 20, 120, 120),
                        new Shape(Bodies.Flat(Palette.Paper, 0)),
                        new Picture(name, Palette.Ink),
                    },
                    new SceneObject("Name")
                    {
                        Box.At(0, 150, 196, 50),
                        new Label(name, TextStyles.Small with { Size = 28 }),
                    },
                }
            );
        }

        return sheet;
    }
}
