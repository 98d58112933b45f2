namespace Lexora.UI;

/// <summary>A switch for a setting.</summary>
public sealed class ToggleButton : OrreryButton
{
    private const string ON = "On";
    private const string OFF = "Off";
    private const string ON_IN_ARABIC = "On, read from the right";
    private const float SlideDistance = 56;
    private const float SlideTime = 0.15f;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        States = [new(OFF) { Clip = new(SlideTime) }, On(ON, SlideDistance), On(ON_IN_ARABIC, -SlideDistance)],
    };

    private bool isOn;

    /// <summary>
    /// Called with the new state when the player has pressed the switch, but not when the state is set by code.
    /// </summary>
    public Action<bool>? OnToggle { get; set; }

    public bool IsOn
    {
        get => isOn;
        set => SetIsOn(value, instant: false);
    }

    private Animator animator => field ??= Get<Animator>()!;

    /// <param name="box">The clickable area. The switch itself is 124 x 68 and centered in it.</param>
    /// <param name="drop">How far the switch is below the center of its box.</param>
    public static SceneObject Build(Box box, Action<bool>? toggled = null, bool isOn = false, float drop = 0) =>
        new("Switch")
        {
            box,
            new ToggleButton { isOn = isOn, OnToggle = toggled },
            new Animator(StateMachine) { Clock = Time.Unscaled },
            new SceneObject("Track")
            {
                Box.Sized(124, 68, y: -drop),
                new Group(),
                new Shape(Bodies.Flat(Palette.SwitchedOff)),
                new SceneObject("Green")
                {
                    new Group { Alpha = 0 },
                    new Shape(Bodies.Flat(Palette.Leaf)),
                },
                RightToLeftMirror.AddTo(
                    new("Knob")
                    {
                        Box.Square(54, Anchor.Left, 7),
                        new Shape(Bodies.Knob),
                        new SceneObject("Lock") { Box.Square(38), new Picture("lock", Palette.InkSoft) },
                    }
                ),
            },
        };

    /// <param name="instant">Whether to skip the sliding animation.</param>
    public void SetIsOn(bool value, bool instant)
    {
        isOn = value;
        if (IsActiveAndEnabled)
        {
            animator.CrossFade(
                !isOn ? OFF
                    : Locally.IsRightToLeft ? ON_IN_ARABIC
                    : ON,
                instant ? 0 : 1
            );
        }
    }

    public void OnClick()
    {
        IsOn = !IsOn;
        OnToggle?.Invoke(IsOn);
    }

    public override void OnButtonClick()
    {
        // Change the setting first, so that switching the sound on can be heard.
        OnClick();
        base.OnButtonClick();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Subscribe(OnLanguageChanged, Locally.ObserveLanguage, Locally.StopObservingLanguage);
    }

    protected override void OnEnabled()
    {
        SetIsOn(isOn, instant: true);
        ShowEnabled(Interactable);
    }

    private static State On(string name, float distance) =>
        new(name)
        {
            Clip = new(SlideTime)
            {
                Track.Fade(1, 1).On("Track/Green"),
                Track.Move(new(distance, 0), new(distance, 0)).On("Track/Knob"),
            },
        };

    /// <summary>Moves the knob, because its on and off positions are swapped in right-to-left languages.</summary>
    private void OnLanguageChanged() => SetIsOn(isOn, instant: true);

    /// <summary>Shows a disabled switch paler and with a lock.</summary>
    protected override void ShowEnabled(bool enabled)
    {
        var track = Object.Find("Track")!;
        track.Get<Group>()!.Alpha = enabled ? 1 : 0.6f;
        track.Find("Knob/Lock")!.Active = !enabled;
    }
}
