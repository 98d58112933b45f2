using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>The bubble beside a picture tile that names the picture.</summary>
public sealed class WordIconTooltipUI : Component,
    IEventObserver<WordIconTooltipClickedEvent>, IEventObserver<WordDragStartedEvent>
{
    private const string SHOW_TRIGGER = "Show";
    private const string HIDE_TRIGGER = "Hide";

    private const float Height = 92;
    private const float Padding = 30;
    private const float Margin = 12;

    /// <summary>Between the tile and the bubble, for its tail.</summary>
    private const float Gap = 26;

    private static readonly TextStyle Text =
        TextStyles.Row with { Size = 42, Spacing = 0.02f, Align = SKTextAlign.Center };

    private static readonly Body Body =
        Bodies.Flat(Palette.Paper, 36) with { Shadow = new(8, 10, Palette.Shadow.Fade(0.45f)) };

    private static readonly AnimationPlan Plan = new()
    {
        Triggers = [SHOW_TRIGGER, HIDE_TRIGGER],
        States =
        [
            new("Hidden"),
            new("Shown")
            {
                When = { On(SHOW_TRIGGER) },
                Clip = new(0.3f) { Track.Fade(0, 1, end: 0.25f), Track.Scale(0.8f, 1, Ease.OutBack) },
            },
            new("Leaving")
            {
                From = ["Shown"],
                When = { On(HIDE_TRIGGER) },
                Clip = new(0.18f) { Track.Fade(1, 0) },
                Next = "Hidden",
            },
        ],
    };

    private readonly Animator animator = new(Plan);
    private readonly VexMultipleTextLocally textReference = new();
    private readonly SceneObject tail = new("Tail") { Box.Square(100), new Picture("tail", Palette.Paper) };
    private Routine? show;

    public static SceneObject Build()
    {
        var bubble = new WordIconTooltipUI();
        return new("Tooltip")
        {
            Box.Sized(0, Height),
            new Group { Alpha = 0, BlocksPointer = false },
            new KeptPicture(),
            bubble,
            bubble.animator,
            bubble.textReference,
            new Shape(Body),
            bubble.tail,
            new SceneObject("Text")
            {
                Box.Stretch(Padding, 0, Padding, 0),
                new Label("", Text),
                new LocallyTmpUiText(),
            },
        };
    }

    public void Hide() => animator.Trigger(HIDE_TRIGGER);

    public void OnNotify(WordIconTooltipClickedEvent clicked)
    {
        if (!WordIconTooltipManager.Enabled)
        {
            return;
        }

        show?.Stop();
        show = Run(token => ShowCoroutine(clicked, token));
    }

    /// <summary>No bubble hangs beside a place that its tile has left.</summary>
    public void OnNotify(WordDragStartedEvent started)
    {
        if (show is { IsRunning: true })
        {
            show.Stop();
            Hide();
        }
    }

    protected override void OnEnabled()
    {
        EventManager.Instance.SubscribeAll(this);
        textReference.CanShowBold(Locally.CanLanguageShowBold());
    }

    protected override void OnDisabled()
    {
        EventManager.Instance.UnsubscribeAll(this);
        show?.Stop();
    }

    private async Task ShowCoroutine(WordIconTooltipClickedEvent clicked, CancellationToken token)
    {
        animator.Reset(SHOW_TRIGGER);
        Hide();
        await Frame.Delay(0.2, token);
        textReference.text = WordIconTooltipManager.GetTooltip(clicked.wordData.GetLocalizedWord());
        Wear(clicked.tooltip.Get<Shape>()!.Body.Ring);
        PlaceBeside(clicked.tooltip.Object.Parent!.Box.CanvasRect);
        animator.Reset(HIDE_TRIGGER);
        animator.Trigger(SHOW_TRIGGER);
        await Frame.Delay(WordIconTooltipManager.TimeToHide, token);
        Log.Info($"[WordIconTooltipUI] ShowCoroutine: Hide{WordIconTooltipManager.TimeToHide}");
        Hide();
    }

    /// <summary>Has the rim of the badge that was tapped, so that it stands out from the tiles below.</summary>
    private void Wear(Edge rim)
    {
        Get<Shape>()!.Body = Body with { Ring = rim };
        tail.Get<Picture>()!.Tint = rim.Colour;
    }

    /// <summary>Stands on the side of the tile that has more room.</summary>
    private void PlaceBeside(SKRect tile)
    {
        var isRight = tile.MidX < Stage.CanvasWidth / 2;
        var room = (isRight ? Stage.CanvasWidth - tile.Right : tile.Left) - Gap - Margin;
        var width = Math.Min(room, TextLayout.Measure(textReference.text, Text).Width + 2 * Padding);
        var away = Gap + width / 2;
        Box.Size = new(width, Height);
        Box.Position = Box.PositionAt(new(isRight ? tile.Right + away : tile.Left - away, tile.MidY));
        tail.Box.Anchor = (isRight ? Anchor.Left : Anchor.Right) with { Pivot = new(0.5f) };
        tail.Box.Position = new(isRight ? -8 : 8, 0);
        tail.Box.Turn = isRight ? 0 : 180;
    }
}
