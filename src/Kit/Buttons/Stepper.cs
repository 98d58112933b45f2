/*
 * Assembles a value field between two square buttons, and the VexSelector that drives them. Both
 * public overloads hand icon names and a factory for their kind of selector to the private one,
 * which creates the text and buttons that the factory needs. The buttons get no click action here,
 * since the selector adds its handlers when it starts.
 */
namespace Lexora.Kit;

/// <summary>
/// Builds a selector for a number or an option, with two small buttons. Its box should be about 320 x 72.
/// </summary>
public static class Stepper
{
    /// <summary>
    /// If max is 0, the selector applies no limits, so min has no effect either.
    /// </summary>
    public static SceneObject Build(Box box, int min, int max, int value, Action<int>? changed) =>
        Build(box, "minus", "plus", value, changed, (text, left, right) => new()
            {
                Type = VexSelector.SelectorType.Int,
                _Min = min,
                _Max = max,
                DisplayText = text,
                LeftButton = left,
                RightButton = right,
            });

    /// <param name="options">Text keys, or the texts themselves.</param>
    public static SceneObject Build(Box box, List<string> options, int index, Action<int>? changed) =>
        Build(box, "previous", "next", index, changed, (text, left, right) => new()
            {
                Type = VexSelector.SelectorType.Enum,
                EnumOptions = options,
                DisplayText = text,
                LeftButton = left,
                RightButton = right,
            });

    private static SceneObject Build(
        Box box,
        string back,
        string on,
        int start,
        Action<int>? changed,
        Func<VexMultipleTextLocally, OrreryButton, OrreryButton, VexSelector> make
    )
    {
        // Other sizes follow from the height: in a 320 x 72 box, the value field is 320 - 2 * 82 =
        // 156 wide.
        var height = box.Size.Y;
        var text = Caption.Build(
            Box.Stretch(8, 0, 8, 0),
            "",
            TextStyles.Word with
            {
                Size = 0.56f * height,
                MaxLines = 1,
            }
        );
        var left = Button.Build(Box.Square(height, Anchor.Left), "", null, SurfaceStyle.Porcelain, back);
        var right = Button.Build(Box.Square(height, Anchor.Right), "", null, SurfaceStyle.Porcelain, on);
        var less = left.Get<OrreryButton>()!;
        var more = right.Get<OrreryButton>()!;
        // Holding a button this many seconds starts steps that repeat every 0.08 seconds until
        // release and double after 20 of them, as 20 * 20 / 400 = 1.
        less.LongClickThreshold = more.LongClickThreshold = 0.4f;
        var selector = make(new() { Texts = [text.Get<Caption>()!] }, less, more);
        selector.OnValueChanged = changed;
        // Shows the start value without calling changed, which only steps do. It isn't clamped
        // until the first step.
        selector.SetIndex(start);
        return new("Stepper")
        {
            box,
            selector,
            left,
            new SceneObject("Value")
            {
                Box.Stretch(height + 10, 3, height + 10, 3),
                new Shape(Bodies.Flat(Palette.Paper, 0.3f * height)),
                text,
            },
            right,
        };
    }
}
