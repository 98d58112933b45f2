namespace Lexora.Popups;

/// <summary>A setting that is on or off, with its sign and name above the switch.</summary>
public sealed class SettingTile : Component
{
    private static readonly SKColor On = Mode.Normal.Accent;

    private readonly Picture sign;
    private readonly Switch knob;
    private bool isOn;

    private SettingTile(string icon, Action<bool> changed)
    {
        sign = new(icon, On);
        View = Switch.Build(Box.Stretch(top: 150, bottom: 10), isOn: false, newState =>
        {
            // A switch also tells its state when it appears.
            if (newState != isOn)
            {
                IsOn = newState;
                changed(newState);
            }
        });
        knob = View.Get<Switch>()!;
    }

    /// <summary>Setting it tells nobody.</summary>
    public bool IsOn
    {
        get => isOn;
        set
        {
            isOn = value;
            knob.SetIsOnWithoutNotify(value);
            sign.Tint = value ? On : Palette.Hinting;
        }
    }

    private SceneObject View { get; }

    public static SceneObject Build(string icon, string text, Action<bool> changed)
    {
        var tile = new SettingTile(icon, changed);
        return new(text)
        {
            Box.Sized(260, 271),
            new Shape(Bodies.Flat(Palette.Panel, 44)),
            tile,
            new SceneObject("Sign") { Box.At(80, 18, 100, 100), tile.sign },
            Caption.Build(Box.At(12, 112, 236, 64), text, TextStyles.Row with { Size = 42, Align = SKTextAlign.Center }),
            tile.View,
        };
    }
}
