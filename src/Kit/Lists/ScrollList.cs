namespace Lexora.Kit;

/// <summary>Builds a vertical list that scrolls if its content doesn't fit.</summary>
public static class ScrollList
{
    /// <summary>How far the shadows and rings of list items may extend beyond the sides of the list.</summary>
    private const float Overhang = 24;

    public static SceneObject Build(Box box, float spacing, params SceneObject[] items)
    {
        var content = new SceneObject("Content")
        {
            new Stack
            {
                IsVertical = true,
                Spacing = spacing,
                FitsContent = true,
                Align = 0,
            },
        };
        Array.ForEach(items, content.Add);
        var view = new ScrollView();
        return new("List")
        {
            box,
            new SceneObject("View") { Box.Stretch(-Overhang, 0, -Overhang, 0), new Mask(), view, content },
            new SceneObject("Bar")
            {
                Box.Sized(8, 0, new(new(1, 0), Vector2.One, new(0, 0.5f)), 16),
                new ScrollBar(view),
            },
        };
    }
}
