using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>The bubble beside a picture tile that names the picture.</summary>
public sealed class WordIconTooltipUI : Component,
    IEventObserver<WordIconTooltipClickedEvent>, IEventObserver<WordDragStartedEvent>
{
    private const string SHOW_TRIGGER = "Show";
    private const string HIDE_TRIGGER = "Hide";

    private const float Height = 102;
    private const float Padding = 30;

    private static readonly TextStyle Text =
        TextStyles.Row with { Size = 42, Spacing = 0.02f, Align = SKTextAlign.Center };

    private static readonly AnimationPlan Plan = new()
    {
        Triggers = [SHOW_TRIGGER, HIDE_TRIGGER],
        States =
        [
            new("Hidden") { Clip = new(0) { Track.Fade(0, 0) } },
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
    private Routine? show;

    public static SceneObject Build()
    {
        var tooltip = new WordIconTooltipUI();
        var bubble = Bubble.Build(Box.Sized(0, Height), Palette.Paper, new SceneObject("Text")
        {
            Box.Stretch(Padding, 0, Padding, 0),
            new Label("", Text),
            new LocallyTmpUiText(),
        });
        bubble.Add(tooltip);
        bubble.Add(tooltip.animator);
        bubble.Add(tooltip.textReference);
        return bubble;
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
        StandBeside(clicked.tooltip);
        animator.Reset(HIDE_TRIGGER);
        animator.Trigger(SHOW_TRIGGER);
        await Frame.Delay(WordIconTooltipManager.TimeToHide, token);
        Log.Info($"[WordIconTooltipUI] ShowCoroutine: Hide{WordIconTooltipManager.TimeToHide}");
        Hide();
    }

    /// <summary>Has the rim of the badge that was tapped, so that it stands out from the tiles below.</summary>
    private void StandBeside(WordIconTooltip badge)
    {
        var (bubble, tile) = (Get<Bubble>()!, badge.Object.Parent!.Box.CanvasRect);
        Box.Size = new(Math.Min(bubble.RoomBeside(tile), TextLayout.Measure(textReference.text, Text).Width + 2 * Padding), Height);
        bubble.Rim(badge.Get<Shape>()!.Body.Ring);
        bubble.AimBeside(tile);
    }
}
