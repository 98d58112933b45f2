using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>The label on the foot of a picture tile that names the picture: when it has just come together, and whenever the player asks.</summary>
public sealed class WordIconTooltipUI
    : Component,
        IEventObserver<WordIconTooltipClickedEvent>,
        IEventObserver<WordDragStartedEvent>,
        IEventObserver<PictureCategoryFoundEvent>
{
    private const string SHOW_TRIGGER = "Show";
    private const string HIDE_TRIGGER = "Hide";

    /// <summary>Seconds that the name of a picture stays which has just come together.</summary>
    private const float NewPictureLabelTime = 1.5f;

    private const float Height = 102;
    private const float Padding = 24;

    /// <summary>How far it reaches beyond its tile at each side: over the gaps, and over no word.</summary>
    private const float Overhang = 12;

    /// <summary>From the middle of a tile to the foot of its picture, as a part of the tile.</summary>
    private const float PictureReach = 0.165f;

    private static readonly TextStyle Text = TextStyles.Row with
    {
        Size = 42,
        Spacing = 0.02f,
        Align = SKTextAlign.Center,
    };

    private static readonly AnimationStateMachine StateMachine = new()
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

    private readonly Animator animator = new(StateMachine);
    private readonly VexMultipleTextLocally textReference = new();
    private Routine? show;
    private (Box Tile, Edge Rim)? place;

    public static SceneObject Build()
    {
        var tooltip = new WordIconTooltipUI();
        var bubble = Bubble.Build(
            Box.Sized(0, Height),
            Palette.Paper,
            new SceneObject("Text") { Box.Stretch(Padding, 0, Padding, 0), new Label("", Text), new LocallyTmpUiText() }
        );
        bubble.Find("Pointer")!.Active = false;
        bubble.Add(tooltip);
        bubble.Add(tooltip.animator);
        bubble.Add(tooltip.textReference);
        return bubble;
    }

    /// <summary>The place of a picture tile with its label.</summary>
    public static SKRect GetBoundsWithLabel(SKRect tile) =>
        tile with
        {
            Bottom = Math.Max(tile.Bottom, GetLabelCenterY(tile) + (Height / 2)),
        };

    public void Hide()
    {
        place = null;
        animator.Trigger(HIDE_TRIGGER);
    }

    public void OnNotify(WordIconTooltipClickedEvent clicked)
    {
        if (!WordIconTooltipManager.Enabled)
        {
            return;
        }

        var name = WordIconTooltipManager.GetTooltip(clicked.wordData.GetLocalizedWord());
        Show(
            name,
            clicked.tooltip.Object.Parent!.Box,
            clicked.tooltip.Get<Shape>()!.Body.Border,
            WordIconTooltipManager.TimeToHide
        );
    }

    public void OnNotify(PictureCategoryFoundEvent found)
    {
        var shades = found.word.GetColorInfo()?.GetColorByType(ColorType.Medium) ?? Palette.ClaySide;
        Show(
            found.word.wordData!.GetLocalizedCategory().InCapitals(),
            found.word.Box,
            new(5, shades),
            NewPictureLabelTime
        );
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
        textReference.CanShowBold(Locally.CanLanguageShowBold());
        Object.Stage!.Resized += UpdatePosition;
    }

    protected override void OnDisabled() => Object.Stage!.Resized -= UpdatePosition;

    /// <param name="rim">Sets the bubble off from the tiles below.</param>
    private void Show(string name, Box tile, Edge rim, float seconds)
    {
        show?.Stop();
        show = Run(token => ShowCoroutine(name, tile, rim, seconds, token));
    }

    private async Task ShowCoroutine(string name, Box tile, Edge rim, float seconds, CancellationToken token)
    {
        animator.Reset(SHOW_TRIGGER);
        Hide();
        await Frame.Delay(0.2, token);
        textReference.text = name;
        place = (tile, rim);
        UpdatePosition();
        animator.Reset(HIDE_TRIGGER);
        animator.Trigger(SHOW_TRIGGER);
        await Frame.Delay(seconds, token);
        if (PopUpsManager.FindOpen(static popUp => popUp is DragTutorial) is { } tutorial)
        {
            // It speaks of the picture.
            await tutorial.Left;
            token.ThrowIfCancellationRequested();
        }

        Log.Info($"[WordIconTooltipUI] ShowCoroutine: Hide{seconds}");
        Hide();
    }

    /// <summary>On the foot of the tile, right below the picture where that leaves room.</summary>
    private static float GetLabelCenterY(SKRect tile) =>
        Math.Min(
            tile.Bottom - Overhang,
            Math.Max(tile.Bottom - Overhang - (Height / 2), tile.MidY + (PictureReach * tile.Height) + (Height / 2))
        );

    private void UpdatePosition()
    {
        if (place is not (var box, var rim))
        {
            return;
        }

        var tile = box.CanvasRect;
        Box.Size = new(
            Math.Min(tile.Width + (2 * Overhang), TextLayout.Measure(textReference.text, Text).Width + (2 * Padding)),
            Height
        );
        Box.Position = Box.PositionAt(new(tile.MidX, GetLabelCenterY(tile)));
        Get<Bubble>()!.SetBorder(rim);
    }
}
