namespace Lexora.Kit;

/// <summary>
/// Builds a static copy of a completed row as it looks on the board: a colored strip with the category's name and its
/// words.
/// </summary>
public static class FoundRow
{
    public const float Width = 980;
    public const float Height = 200;

    public static SceneObject Build(Box box, string category, ColorShades shades, params IReadOnlyList<string> words)
    {
        var name = TextStyles.CategoryFor(category) with { Fill = shades.Text };
        var half = TextLayout.Measure(category, name).Width / 2 + 26;
        var line = new Fill(shades.Text.Fade(0), shades.Text.Fade(0.45f), IsHorizontal: true);
        var found = new SceneObject(category)
        {
            box,
            new BitmapCache(),
            new Shape(Bodies.Tile(SurfaceStyle.Colored(shades))),
            new SceneObject("Name") { Box.At(0, 11, Width, 60), new Label(category, name) },
            new SceneObject("Line") { Box.At(Width / 2 - half - 92, 39, 92, 4), new Shape(Bodies.Flat(line)) },
            new SceneObject("Line")
            {
                Box.At(Width / 2 + half, 39, 92, 4),
                new Shape(Bodies.Flat(new Fill(line.To, line.From, IsHorizontal: true))),
            },
        };
        var width = (Width - 2 * 10 - (words.Count - 1) * 8f) / words.Count;
        foreach (var (index, word) in (Locally.IsRightToLeft ? words.Reverse() : words).Index())
        {
            found.Add(
                new SceneObject(word)
                {
                    Box.At(10 + index * (width + 8), 78, width, 102),
                    new Shape(Bodies.Flat(shades.Light, 24)),
                    new SceneObject("Word")
                    {
                        Box.Stretch(10, 0, 10, 0),
                        new Label(word, TextStyles.Chip with { MaxLines = 2 }),
                    },
                }
            );
        }

        return found;
    }
}
