/*
 * Builds a text banner that waits inactive until it is shown. Build assembles the scene object
 * around one ToastMessage; Show activates it and plays one of two animation states, chosen by
 * isClosable. A plain toast ends by itself, because its clip calls Hide, while a closable one
 * stays until its button does. The object is only deactivated, so it can be shown again.
 */
namespace Lexora.UI;

/// <summary>A short message that disappears by itself or, if it has a close button, when the player closes it.</summary>
public sealed class ToastMessage : Component
{
    private const float DisplayTime = 2.8f;

    private static readonly TextStyle Text = TextStyles.Row with
    {
        Size = 42,
        Fill = Palette.Paper,
        Align = SKTextAlign.Center,
        MaxLines = 2,
        IsBalanced = true,
    };

    private static readonly AnimationStateMachine StateMachine = new()
    {
        States =
        [
            new("Shown")
            {
                // Keyframe times are fractions of the clip: the fade-in ends at 0.07 × 2.8 ≈ 0.2 s
                // and the fade-out starts at 0.93 × 2.8 ≈ 2.6 s. Hide is due at the very end, when
                // the toast is already transparent.
                Clip = new(DisplayTime)
                {
                    Track.Keyframes(Channel.Fade, (0, 0), (0.07f, 1), (0.93f, 1), (1, 0)),
                    Track.Move(new(0, -30), Vector2.Zero, Ease.OutBack, end: 0.1f),
                    { DisplayTime, nameof(Hide) },
                },
            },
            new("Open")
            {
                Clip = new(0.2f)
                {
                    Track.Keyframes(Channel.Fade, (0, 0), (1, 1)),
                    Track.Move(new(0, -30), Vector2.Zero, Ease.OutBack),
                },
            },
        ],
    };

    /// <summary>
    /// Set only in Build, which also uses it for the layout, so the button and the animation state
    /// agree.
    /// </summary>
    private bool isClosable;
    private VexMultipleText? _messageText;

    /// <summary>
    /// Looked up on first use, then kept. The search must include inactive objects, because
    /// Show(string) sets the text before it activates the toast.
    /// </summary>
    public VexMultipleText MessageText => _messageText ??= Object.Find<VexMultipleText>(includeInactive: true)!;

    /// <param name="locallyKey">Text key of a fixed message.</param>
    /// <param name="isClosable">Whether the message has a close button and doesn't disappear by itself.</param>
    public static SceneObject Build(Box box, string locallyKey = "", bool isClosable = false)
    {
        // Created before the tree, because the close button needs its Hide method as a handler.
        var message = new ToastMessage { isClosable = isClosable };
        var toast = new SceneObject("Toast")
        {
            box,
            new Group { Alpha = 0, BlocksPointer = isClosable },
            new BitmapCache(),
            message,
            new Animator(StateMachine) { Clock = Time.Unscaled },
            new Shape(Bodies.Flat(Palette.Ink.Fade(0.94f), 48)),
            new SceneObject("Text")
            {
                Box.Stretch(40, 12, isClosable ? 140 : 40, 12),
                new VexMultipleText(),
                new LocallyTmpText { locallyKey = locallyKey, Style = Text },
            },
        };
        if (isClosable)
        {
            toast.Add(
                TouchArea.Enlarge(
                    Button.Build(Box.Square(84, Anchor.Right, -28), "", message.Hide, SurfaceStyle.Porcelain, "close")
                )
            );
        }

        toast.Active = false;
        return toast;
    }

    /// <summary>Shows the toast. If it is already visible, its animation restarts.</summary>
    public void Show()
    {
        Object.Active = true;
        // The names must match the states in StateMachine.
        Get<Animator>()!.Play(isClosable ? "Open" : "Shown");
    }

    public void Show(string message)
    {
        MessageText.SetText(message);
        Show();
    }

    public void Hide() => Object.Active = false;
}
