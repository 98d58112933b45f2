namespace Lexora.UI;

/// <summary>A short message that disappears by itself.</summary>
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
                Clip = new(DisplayTime)
                {
                    Track.Keyframes(Channel.Fade, (0, 0), (0.07f, 1), (0.93f, 1), (1, 0)),
                    Track.Move(new(0, -30), Vector2.Zero, Ease.OutBack, end: 0.1f),
                    { DisplayTime, nameof(Hide) },
                },
            },
        ],
    };

    private VexMultipleText? _messageText;

    public VexMultipleText MessageText => _messageText ??= Object.Find<VexMultipleText>(includeInactive: true)!;

    /// <param name="locallyKey">Text key of a fixed message.</param>
    public static SceneObject Build(Box box, string locallyKey = "")
    {
        var toast = new SceneObject("Toast")
        {
            box,
            new Group { Alpha = 0, BlocksPointer = false },
            new BitmapCache(),
            new ToastMessage(),
            new Animator(StateMachine) { Clock = Time.Unscaled },
            new Shape(Bodies.Flat(Palette.Ink.Fade(0.94f), 48)),
            new SceneObject("Text")
            {
                Box.Stretch(40, 12, 40, 12),
                new VexMultipleText(),
                new LocallyTmpText { locallyKey = locallyKey, Style = Text },
            },
        };
        toast.Active = false;
        return toast;
    }

    /// <summary>Shows the toast. If it is already visible, its animation restarts.</summary>
    public void Show()
    {
        Object.Active = true;
        Get<Animator>()!.Play("Shown");
    }

    public void Show(string message)
    {
        MessageText.SetText(message);
        Show();
    }

    public void Hide() => Object.Active = false;
}
