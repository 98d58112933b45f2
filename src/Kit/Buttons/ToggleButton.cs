namespace Lexora.UI;

/// <summary>A switch: each press turns something on or off.</summary>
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

    /// <summary>Told the new state when the player has pressed, and only then.</summary>
    public Action<bool>? OnToggle { get; set; }

    public bool IsOn
    {
        get => isOn;
        set => SetIsOn(value, instant: false);
    }

    private Animator animator => field ??= Get<Animator>()!;

    /// <param name="box">The switch is 124 x 68 and lies in the middle; all of the box can be pressed.</param>
    /// <param name="drop">How far below the middle it lies.</param>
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

    /// <param name="instant">Whether it is there at once, without sliding.</param>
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
        base.OnButtonClick();
        OnClick();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Locally.ObserveLanguage(OnLanguageChanged);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Locally.Unfollow(OnLanguageChanged);
    }

    protected override void OnEnabled()
    {
        SetIsOn(isOn, instant: true);
        ShowEnabled(Interactable);
    }

    private static State On(string name, float way) =>
        new(name)
        {
            Clip = new(SlideTime)
            {
                Track.Fade(1, 1).On("Track/Green"),
                Track.Move(new(way, 0), new(way, 0)).On("Track/Knob"),
            },
        };

    /// <summary>The player may have switched to a language that is read from the other side.</summary>
    private void OnLanguageChanged() => SetIsOn(isOn, instant: true);

    /// <summary>One that somebody else has set has a lock, and is paler than those that can be pressed.</summary>
    protected override void ShowEnabled(bool enabled)
    {
        var track = Object.Find("Track")!;
        track.Get<Group>()!.Alpha = enabled ? 1 : 0.6f;
        track.Find("Knob/Lock")!.Active = !enabled;
    }
}
