using static Lexora.Engine.Condition;

namespace Lexora.Kit;

/// <summary>
/// A way out of the lobby to something that is played or taken beside the levels. The view that stands on the same object tells it
/// what to show, and how it stands by the names below.
/// </summary>
public sealed class LobbyButton : Component
{
    /// <summary>Locked as long as it is off.</summary>
    public const string UNLOCKED = "Unlocked";

    /// <summary>Set before <see cref="UNLOCKED"/>: nothing is made of it.</summary>
    public const string INSTANT = "Instant";

    /// <summary>The player has yet to learn of it: it is ringed until it is opened.</summary>
    public const string FORCE_FTUE = "ForceFTUE";

    public const string OPENED = "Opened";

    /// <summary>All is done behind it.</summary>
    public const string FINISHED = "Finished";

    /// <summary>Something waits there for the player.</summary>
    public const string CLAIM = "Claim";

    public const float Width = 236;
    public const float Height = 272;

    private const string TAP = "Tap";
    private const string LockedState = "Locked";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [UNLOCKED, INSTANT, FORCE_FTUE, OPENED, FINISHED, CLAIM],
        Triggers = [TAP],
        States =
        [
            new(LockedState)
            {
                When = { IfNot(UNLOCKED) },
                Clip = new(0) { { 0, nameof(ShowLocked) } },
            },
            new("Refused")
            {
                From = [LockedState],
                When = { On(TAP) },
                Clip = new(0.3f)
                {
                    Track.Keyframes(Channel.OffsetX, (0, 0), (0.2f, -9), (0.45f, 9), (0.7f, -6), (1, 0)),
                },
                Next = LockedState,
            },
            new("Open")
            {
                From = [LockedState],
                When = { { If(UNLOCKED), If(INSTANT) } },
                Clip = new(0) { { 0, nameof(ShowOpen) } },
            },
            new("Opening")
            {
                From = [LockedState],
                When = { { If(UNLOCKED), IfNot(INSTANT) } },
                Clip = new(0.7f)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.35f, 0.9f), (0.6f, 1.08f), (1, 1)),
                    { 0.25f, nameof(ShowOpen) },
                },
                Next = "Open",
            },
        ],
    };

    private static readonly TextStyle Name = TextStyles.Row with
    {
        Size = 40,
        Weight = SKFontStyleWeight.ExtraBold,
        Align = SKTextAlign.Center,
    };
    private static readonly TextStyle LastLine = TextStyles.Small with { Weight = SKFontStyleWeight.Bold, Lines = 1 };

    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly Group group = new();
    private readonly Picture picture = new();
    private readonly Label title = new("", Name);
    private readonly Caption titleText = new();
    private readonly Caption statusLabel = new();
    private readonly LocallyAlphaNumericText unlockLevel = new();
    private readonly SceneObject tick = new("Tick")
    {
        Box.Square(50, Anchor.BottomRight, 12),
        new Shape(Bodies.Badge(Palette.Leaf)),
        new SceneObject("Sign") { Box.Square(34), new Picture("tick", SKColors.White) },
    };
    private readonly SceneObject badge = Pill.Badge("!");

    private bool isOpen;

    private LobbyButton(VexTimer timer) => Timer = timer;

    /// <summary>It came into the lobby or went.</summary>
    public event Action? IsShownChanged;

    /// <summary>Whether it stands in the lobby. An absent door leaves its place empty, and still hears what it stands for.</summary>
    public bool IsShown
    {
        get => group.Alpha > 0;
        set
        {
            var changes = value != IsShown;
            (group.Alpha, group.Interactable, group.BlocksPointer) = (value ? 1 : 0, value, value);
            if (changes)
            {
                IsShownChanged?.Invoke();
            }
        }
    }

    public string Picture
    {
        get;
        set => (field, picture.Name) = (value, isOpen ? value : "lock");
    } = "";

    /// <summary>The colour of a picture that has none of its own.</summary>
    public SKColor Tint { get; init; } = Palette.Ink;

    /// <summary>The name of a text, or the words.</summary>
    public string Title
    {
        get => titleText.Words;
        set => titleText.Words = value;
    }

    /// <summary>The last line, where no time runs: the name of a text, or the words.</summary>
    public string StatusText
    {
        get => statusLabel.Words;
        set
        {
            Timer.Uninitialize();
            statusLabel.Words = value;
        }
    }

    /// <summary>Writes the time that it is told into the last line.</summary>
    public VexTimer Timer { get; }

    /// <summary>How far the player has come behind the door.</summary>
    public VexSliderProgressBar? Bar { get; private init; }

    private Button Face => field ??= Get<Button>()!;

    /// <param name="timer">How it writes the time that is left; to the second when nothing is said.</param>
    /// <param name="hasBar">With its count in the last line, unless a timer is given.</param>
    public static SceneObject Build(
        string picture,
        string title,
        Action clicked,
        VexTimer? timer = null,
        bool hasBar = false,
        SKColor? tint = null
    )
    {
        var last = new Label("", LastLine);
        var bar = new SceneObject("Bar") { Box.At(32, 190, Width - 64, 18) };
        var slider = bar.Add(new Slider { From = Slider.End.Reading, Track = Mode.Normal.BarTrack });
        var lobbyButton = new LobbyButton(timer ?? new())
        {
            Tint = tint ?? Palette.Ink,
            Bar = hasBar
                ? bar.Add(
                    new VexSliderProgressBar { ProgressBar = slider, ProgressionTexts = timer == null ? [last] : [] }
                )
                : null,
        };
        lobbyButton.Picture = picture;
        lobbyButton.titleText.Words = title;
        bar.Active = hasBar;
        var root = Button.Build(
            Box.Sized(Width, Height),
            SurfaceStyle.Porcelain,
            clicked,
            new SceneObject("Picture") { Box.Square(104, Anchor.Top, 0, -26), lobbyButton.picture, lobbyButton.tick },
            new SceneObject("Title") { Box.At(12, 138, Width - 24, 48), lobbyButton.title, lobbyButton.titleText },
            new SceneObject("Level")
            {
                Box.At(12, 190, Width - 24, 48),
                new Label("", LastLine with { Fill = Palette.DisabledText }),
                lobbyButton.unlockLevel,
            },
            new SceneObject("Open")
            {
                bar,
                new SceneObject("Last line")
                {
                    Box.At(12, hasBar ? 212 : 190, Width - 24, 48),
                    last,
                    lobbyButton.statusLabel,
                },
            }
        );
        root.Name = "Door";
        root.Add(lobbyButton.group);
        root.Add(lobbyButton.animator);
        root.Add(lobbyButton);

        // Time runs out behind a locked door too, where nobody reads it.
        root.Add(new VexMultipleTextLocally { Texts = [lobbyButton.statusLabel] });
        root.Add(lobbyButton.Timer);
        root.Add(lobbyButton.badge);
        return root;
    }

    /// <param name="sign">One of the names above.</param>
    public void Set(string sign, bool value)
    {
        animator.Set(sign, value);
        UpdateBadges();
    }

    /// <summary>It was pressed while it is locked.</summary>
    public void PlayLockedAnimation() => animator.Trigger(TAP);

    public void SetUnlockLevel(int level) => unlockLevel.SetTextByKeyInt(LocallyKeys.LEVEL_NO, level);

    protected override void OnCreated() => ShowLocked();

    private void ShowLocked() => ShowAs(isOpen: false);

    private void ShowOpen() => ShowAs(isOpen: true);

    private void ShowAs(bool isOpen)
    {
        this.isOpen = isOpen;
        Face.SetButtonEnabled(isOpen, disableInput: false);
        Picture = Picture;
        picture.Tint = isOpen ? Tint : Palette.DisabledText;
        title.Style = Name with { Fill = isOpen ? Palette.Ink : Palette.DisabledText };
        unlockLevel.Object.Active = !isOpen;
        statusLabel.Object.Parent!.Active = isOpen;
        UpdateBadges();
    }

    private void UpdateBadges()
    {
        badge.Active = isOpen && animator.IsSet(CLAIM);
        tick.Active = isOpen && animator.IsSet(FINISHED);
        Face.IsHighlighted = isOpen && animator.IsSet(FORCE_FTUE) && !animator.IsSet(OPENED);
    }
}
