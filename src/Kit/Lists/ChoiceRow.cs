/*
 * Builds an option row whose whole look follows its toggle state. Build places the shape, disc and
 * tick that the component owns into the row's object tree, and StateChanged recolors them whenever
 * the state changes.
 */
namespace Lexora.Kit;

/// <summary>A row in a list of options of which one is selected.</summary>
public sealed class ChoiceRow : OrreryToggleButton
{
    private readonly Shape shape = new();
    private readonly Shape disc = new();
    private readonly Picture tick = new("tick", SKColors.White);

    public static SceneObject Build(
        Box box,
        string icon,
        string text,
        OrreryToggleGroup group,
        bool isOn,
        Action? chosen = null
    )
    {
        // The state is set while OnClicked is still empty, so applying the initial selection can't
        // call the chosen callback through it.
        var row = new ChoiceRow { ToggleGroup = group, State = isOn };
        row.OnClicked = chosen;
        return new(text)
        {
            box,
            row.shape,
            row,
            ListRow.Content(
                box.Size.Y,
                icon,
                text,
                new SceneObject("Mark")
                {
                    Box.Square(60),
                    row.disc,
                    new SceneObject("Tick") { Box.Square(54), row.tick },
                }
            ),
        };
    }

    protected override void StateChanged(bool newState, bool notify)
    {
        // The look is updated before the base class handles the change and whatever notify says,
        // so a silent change is displayed too.
        IsInitialSelection = newState;
        var row = Bodies.Flat(newState ? Palette.Mint : Palette.Panel, 40);
        shape.Body = newState ? row with { InnerBorder = new(6, Palette.Leaf) } : row;
        disc.Body = newState
            ? Bodies.Flat(Palette.Leaf)
            : Bodies.Flat(Palette.Panel) with
            {
                InnerBorder = new(5, Palette.SwitchedOff, 2),
            };
        tick.Enabled = newState;
        base.StateChanged(newState, notify);
    }
}
