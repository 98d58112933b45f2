using static Lexora.Engine.Condition;

namespace Lexora.Kit;

/// <summary>
/// A lobby button that leads to a feature besides the main levels, such as the daily challenge. The feature's view is a
/// component on the same object. It sets the button's content, and its state with constants such as
/// <see cref="UNLOCKED"/>.
/// </summary>
public sealed class LobbyButton : Component
{
    /// <summary>Flag that shows the feature as unlocked.</summary>
    public const string UNLOCKED = "Unlocked";

    /// <summary>Flag that skips the unlock animation. Set it before <see cref="UNLOCKED"/>.</summary>
    public const string INSTANT = "Instant";

    /// <summary>Flag that highlights the button until the player has opened the feature for the first time.</summary>
    public const string FORCE_FTUE = "ForceFTUE";

    public const string OPENED = "Opened";

    /// <summary>Flag for a feature in which the player has completed everything. Shows a tick.</summary>
    public const string FINISHED = "Finished";

    /// <summary>Flag for a feature with a reward or something new for the player. Shows a badge.</summary>
    public const string CLAIM = "Claim";

    public const float Width = 236;
    public const float Height = 272;

    /// <summary>Opacity of the picture while the feature is locked.</summary>
    private const float LockedAlpha = 0.5f;

    /// <summary>Top of the last line, which is lower if there is a progress bar above it.</summary>
    private const float LastLineTop = 184;
    private const float LastLineBelowBar = 197;

    /// <summary>Space next to the last line, which is close to the button's round corners.</summary>
    private const float LastLineMargin = 22;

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
    private static readonly TextStyle LastLine = TextStyles.Paragraph with
    {
        Size = 34,
        Weight = SKFontStyleWeight.Bold,
        MaxLines = 1,
    };

    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly Group group = new();
    private readonly Picture picture = new();
    private readonly Group pictureGroup = new();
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
    private readonly SceneObject padlock = new("Lock")
    {
        Box.Square(50, Anchor.BottomRight, 12),
        new Shape(Bodies.Flat(Palette.Paper)),
        new SceneObject("Sign") { Box.Square(30), new Picture("lock", Palette.DisabledText) },
    };
    private readonly SceneObject badge = Pill.Badge("!");

    /// <summary>Shown next to the remaining time, but not next to other texts at the bottom of the button.</summary>
    private readonly SceneObject clock = new("Clock") { Box.Square(34), new Picture("clock", LastLine.Fill.From) };
    private readonly SceneObject openContent = new("Open");

    private bool isOpen;
    private bool isLevelReached;

    private LobbyButton(VexTimer timer) => Timer = timer;

    /// <summary>Raised when the button appears or disappears.</summary>
    public event Action? IsShownChanged;

    /// <summary>
    /// Whether the button is visible. A hidden button keeps its place, and its view still receives events.
    /// </summary>
    public bool IsShown
    {
        get => group.Alpha > 0;
        set
        {
            var changes = value != IsShown;
            group.Alpha = value ? 1 : 0;
            group.Interactable = value;
            group.BlocksPointer = value;
            if (changes)
            {
                IsShownChanged?.Invoke();
            }
        }
    }

    public string Picture
    {
        get => picture.Name;
        set => picture.Name = value;
    }

    /// <summary>Color of icons that have only one color.</summary>
    public SKColor Tint
    {
        get => picture.Tint;
        init => picture.Tint = value;
    }

    /// <summary>The text key of the title, or the title itself.</summary>
    public string Title
    {
        get => titleText.Words;
        set => titleText.Words = value;
    }

    /// <summary>Text at the bottom of the button: a text key, or the text itself. Setting it stops the timer.</summary>
    public string StatusText
    {
        get => statusLabel.Words;
        set
        {
            Timer.Uninitialize();
            clock.Active = false;
            statusLabel.Words = value;
        }
    }

    /// <summary>Shows the remaining time at the bottom of the button. Started by <see cref="ShowTimeLeft"/>.</summary>
    public VexTimer Timer { get; }

    /// <summary>The player's progress in the feature.</summary>
    public VexSliderProgressBar? Bar { get; private init; }

    private Button Face => field ??= Get<Button>()!;

    /// <param name="timer">Formats the remaining time.</param>
    /// <param name="hasBar">
    /// Whether to show a progress bar. Without a timer, the progress is also shown as text at the bottom of the button.
    /// </param>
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
        var bar = new SceneObject("Bar") { Box.At(32, 180, Width - 64, 16) };
        var slider = bar.Add(new Slider { From = Slider.End.Reading, Track = Mode.Normal.BarTrack });
        var lobbyButton = new LobbyButton(timer ?? new() { Auto = true })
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
        lobbyButton.clock.Active = false;
        var words = new SceneObject("Text") { Box.Square(0), last, lobbyButton.statusLabel };
        lobbyButton.openContent.Add(bar);
        lobbyButton.openContent.Add(
            new SceneObject("Last line")
            {
                Box.At(LastLineMargin, hasBar ? LastLineBelowBar : LastLineTop, Width - 2 * LastLineMargin, 48),
                new Line { Text = words, Spacing = 8 },
                lobbyButton.clock,
                words,
            }
        );
        var root = Button.Build(
            Box.Sized(Width, Height),
            SurfaceStyle.Porcelain,
            clicked,
            new SceneObject("Picture")
            {
                Box.Square(96, Anchor.Top, 0, -22),
                new SceneObject("Icon") { lobbyButton.pictureGroup, lobbyButton.picture },
                lobbyButton.tick,
                lobbyButton.padlock,
            },
            new SceneObject("Title") { Box.At(12, 120, Width - 24, 48), lobbyButton.title, lobbyButton.titleText },
            new SceneObject("Level")
            {
                Box.At(LastLineMargin, LastLineTop, Width - 2 * LastLineMargin, 48),
                new Label("", LastLine with { Fill = Palette.DisabledText }),
                lobbyButton.unlockLevel,
            },
            lobbyButton.openContent
        );
        root.Name = "Lobby button";
        root.Add(lobbyButton.group);
        root.Add(lobbyButton.animator);
        root.Add(lobbyButton);

        // Add the timer to the button and not to its label: the label is inactive while the button is locked, but the
        // timer must run.
        root.Add(new VexMultipleTextLocally { Texts = [lobbyButton.statusLabel] });
        root.Add(lobbyButton.Timer);
        root.Add(lobbyButton.badge);
        return root;
    }

    /// <param name="sign">One of the constants of this class, such as <see cref="UNLOCKED"/>.</param>
    public void Set(string sign, bool value)
    {
        animator.Set(sign, value);
        UpdateBadges();
    }

    public void ShowTimeLeft(Func<TimeSpan> getTimeLeft)
    {
        clock.Active = true;
        Timer.Initialize(getTimeLeft);
    }

    /// <summary>Shakes the button when it is pressed while locked.</summary>
    public void PlayLockedAnimation() => animator.Trigger(TAP);

    /// <param name="isReached">
    /// Whether the player has already reached the level. The button then hides the level's number while the feature is
    /// locked for another reason, such as an announcement that the player hasn't seen yet.
    /// </param>
    public void SetUnlockLevel(int level, bool isReached = false)
    {
        unlockLevel.SetTextByKeyInt(LocallyKeys.LEVEL_NO, level);
        isLevelReached = isReached;
        if (!animator.IsSet(UNLOCKED))
        {
            ShowLocked();
        }
    }

    protected override void OnCreated() => ShowLocked();

    private void ShowLocked() => ShowAs(isOpen: false);

    private void ShowOpen() => ShowAs(isOpen: true);

    private void ShowAs(bool isOpen)
    {
        this.isOpen = isOpen;
        Face.SetButtonEnabled(isOpen, disableInput: false);
        pictureGroup.Alpha = isOpen ? 1 : LockedAlpha;
        title.Style = Name with { Fill = isOpen ? Palette.Ink : Palette.DisabledText };
        unlockLevel.Object.Active = !isOpen && !isLevelReached;
        openContent.Active = !unlockLevel.Object.Active;
        UpdateBadges();
    }

    private void UpdateBadges()
    {
        badge.Active = isOpen && animator.IsSet(CLAIM);
        tick.Active = isOpen && animator.IsSet(FINISHED);
        padlock.Active = !isOpen;
        Face.IsHighlighted = isOpen && animator.IsSet(FORCE_FTUE) && !animator.IsSet(OPENED);
    }
}
