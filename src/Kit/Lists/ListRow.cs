namespace Lexora.Kit;

/// <summary>A row of a list with an icon, a text and optional content at its end. It can be clickable.</summary>
public sealed class ListRow : OrreryButton
{
    /// <param name="clicked">Called when the row is clicked. Null for a row that isn't clickable.</param>
    public static SceneObject Build(Box box, string icon, string text, Action? clicked = null, params SceneObject[] end)
    {
        var content = Content(box.Size.Y, icon, text, end);
        var root = new SceneObject(text) { box, new Shape(Panel(isPressed: false)), content };
        if (clicked != null)
        {
            root.Add(new ListRow { OnClicked = clicked });
            content.Add(new SceneObject("Next") { Box.Sized(40, 56), new Chevron() });
        }

        return root;
    }

    /// <summary>Builds a value for the end of a row.</summary>
    public static SceneObject Value(string words)
    {
        var value = Caption.Build(Box.Sized(0, 60), words, TextStyles.Help);
        value.Add(new VexTextCustomPreferredWidth());
        return value;
    }

    public static SceneObject Content(float height, string icon, string text, params SceneObject[] end)
    {
        var words = Caption.Build(
            Box.Square(0),
            text,
            TextStyles.Row with
            {
                Size = MathF.Min(46, MathF.Round(0.41f * height)),
            }
        );
        var content = new SceneObject("Content")
        {
            new Line
            {
                Text = words,
                IsSpread = true,
                Spacing = 24,
                Padding = new(30, 0, 30, 0),
            },
            new SceneObject("Icon") { Box.Sized(72, 62), new Picture(icon, Palette.Ink) },
            words,
        };
        content.Children[0].Active = icon.Length > 0;
        Array.ForEach(end, content.Add);
        return content;
    }

    protected override void Pressed(bool pressed)
    {
        base.Pressed(pressed);
        Get<Shape>()!.Body = Panel(pressed);
    }

    private static Body Panel(bool isPressed) =>
        Bodies.Flat(isPressed ? Palette.Panel.Mix(Palette.ClaySide, 0.4f) : Palette.Panel, 40);
}
