namespace Lexora.Kit;

/// <summary>Things below each other that scroll when there are more than can be seen.</summary>
public static class ScrollList
{
    /// <summary>How far shadows and rings of what lies in the list may reach beyond its sides.</summary>
    private const float Overhang = 24;

    public static SceneObject Build(Box box, float spacing, params SceneObject[] things)
    {
        var content = new SceneObject("Content")
        {
            new Stack
            {
                Vertical = true,
                Spacing = spacing,
                FitsContent = true,
                Align = 0,
            },
        };
        Array.ForEach(things, content.Add);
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
