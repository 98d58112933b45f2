namespace Lexora.Popups;

/// <summary>A setting with an icon, a name and a switch. The whole tile can be clicked.</summary>
public sealed class SettingTile : Component
{
    public const float Width = 260;

    private static readonly SKColor On = Mode.Normal.Accent;

    private readonly Picture sign;

    private SettingTile(string icon, Action<bool> changed)
    {
        sign = new(icon, On);
        View = ToggleButton.Build(
            Box.Stretch(),
            isOn =>
            {
                Show(isOn);
                changed(isOn);
            },
            drop: 70
        );
    }

    /// <summary>The state of the switch. Setting it doesn't call the handler.</summary>
    public bool IsOn
    {
        get => Toggle.IsOn;
        set
        {
            Toggle.SetIsOn(value, instant: true);
            Show(value);
        }
    }

    private SceneObject View { get; }

    private ToggleButton Toggle => View.Get<ToggleButton>()!;

    public static SceneObject Build(string icon, string text, Action<bool> changed)
    {
        var tile = new SettingTile(icon, changed);
        return new(text)
        {
            Box.Sized(Width, 271),
            new Shape(Bodies.Flat(Palette.Panel, 44)),
            tile,
            new SceneObject("Sign") { Box.Square(100, Anchor.Top, 0, -18), tile.sign },
            Caption.Build(
                Box.Stretch(12, 112, 12, 95),
                text,
                TextStyles.Row with
                {
                    Size = 42,
                    Align = SKTextAlign.Center,
                }
            ),
            tile.View,
        };
    }

    private void Show(bool isOn) => sign.Tint = isOn ? On : Palette.Muted;
}
