using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>
/// A label with the name of a picture tile. Shown when the picture has just been completed, and when the player clicks
/// its badge.
/// </summary>
public sealed class WordIconTooltipUI
    : Component,
        IEventObserver<WordIconTooltipClickedEvent>,
        IEventObserver<WordDragStartedEvent>,
        IEventObserver<PictureCategoryFoundEvent>
{
    private const string SHOW_TRIGGER = "Show";
    private const string HIDE_TRIGGER = "Hide";

    /// <summary>Seconds for which the name of a new picture is visible.</summary>
    private const float NewPictureLabelTime = 1.5f;

    private const float Height = 102;
    private const float Padding = 24;

    /// <summary>
    /// Max distance by which the label extends beyond each side of its tile. It may cover the gap between two tiles,
    /// but not the word on the next tile.
    /// </summary>
    private const float Overhang = 12;

    /// <summary>
    /// Distance from the center of a tile to the lower edge of its picture, relative to the tile's height.
    /// </summary>
    private const float PictureReach = 0.165f;

    private static readonly TextStyle Text = TextStyles.Row with
    {
        Size = 42,
        LetterSpacing = 0.02f,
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
    private (Box Tile, Edge Border)? target;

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

    /// <summary>Bounds of a picture tile and its label.</summary>
    public static SKRect GetBoundsWithLabel(SKRect tile) =>
        tile with
        {
            Bottom = Math.Max(tile.Bottom, GetLabelCenterY(tile) + (Height / 2)),
        };

    public void Hide()
    {
        target = null;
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
        Show(found.word.wordData!.GetLocalizedCategory(), found.word.Box, new(5, shades), NewPictureLabelTime);
    }

    /// <summary>Hides the label when the player drags a tile, because the label's tile may move.</summary>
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
        Subscribe(UpdatePosition, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
    }

    /// <param name="border">The border of the label, which separates it from the tiles below.</param>
    private void Show(string name, Box tile, Edge border, float seconds)
    {
        show?.Stop();
        show = Run(token => ShowCoroutine(name, tile, border, seconds, token));
    }

    private async Task ShowCoroutine(string name, Box tile, Edge border, float seconds, CancellationToken token)
    {
        animator.Reset(SHOW_TRIGGER);
        Hide();
        await Frame.Delay(0.2, token);
        textReference.text = name;
        target = (tile, border);
        UpdatePosition();
        animator.Reset(HIDE_TRIGGER);
        animator.Trigger(SHOW_TRIGGER);
        await Frame.Delay(seconds, token);
        if (PopUpsManager.FindOpen(static popUp => popUp is DragTutorial) is { } tutorial)
        {
            // Keep the picture's name visible during the tutorial that explains the picture.
            await tutorial.Left;
            token.ThrowIfCancellationRequested();
        }

        Log.Info($"[WordIconTooltipUI] ShowCoroutine: Hide{seconds}");
        Hide();
    }

    /// <summary>
    /// Y position of the label: right below the picture, or at the lower edge of the tile if there is no room.
    /// </summary>
    private static float GetLabelCenterY(SKRect tile) =>
        Math.Min(
            tile.Bottom - Overhang,
            Math.Max(tile.Bottom - Overhang - (Height / 2), tile.MidY + (PictureReach * tile.Height) + (Height / 2))
        );

    private void UpdatePosition()
    {
        if (target is not (var box, var border))
        {
            return;
        }

        var tile = box.CanvasRect;
        Box.Size = new(
            Math.Min(tile.Width + (2 * Overhang), TextLayout.Measure(textReference.text, Text).Width + (2 * Padding)),
            Height
        );
        Box.Position = Box.PositionAt(new(tile.MidX, GetLabelCenterY(tile)));
        Get<Bubble>()!.SetBorder(border);
    }
}
