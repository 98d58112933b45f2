namespace Lexora.UI;

/// <summary>A short message that goes away by itself.</summary>
public sealed class ToastMessage : Component
{
    private const float Stay = 2.8f;

    private static readonly TextStyle Text = TextStyles.Row with
    {
        Size = 42,
        Fill = Palette.Paper,
        Align = SKTextAlign.Center,
        Lines = 2,
        IsEven = true,
    };

    private static readonly AnimationPlan Plan = new()
    {
        States =
        [
            new("Shown")
            {
                Clip = new(Stay)
                {
                    Track.Through(Channel.Fade, (0, 0), (0.07f, 1), (0.93f, 1), (1, 0)),
                    Track.Shift(new(0, -30), Vector2.Zero, Ease.OutBack, end: 0.1f),
                    { Stay, nameof(Hide) },
                },
            },
        ],
    };

    private VexMultipleText? _messageText;

    public VexMultipleText MessageText => _messageText ??= Object.Find<VexMultipleText>(includeInactive: true)!;

    /// <param name="locallyKey">The name of the text, for a toast that always says the same.</param>
    public static SceneObject Build(Box box, string locallyKey = "")
    {
        var toast = new SceneObject("Toast")
        {
            box,
            new Group { Alpha = 0, BlocksPointer = false },
            new KeptPicture(),
            new ToastMessage(),
            new Animator(Plan) { Clock = Time.Unscaled },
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

    /// <summary>Shows the toast, from the beginning if it is there already.</summary>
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
