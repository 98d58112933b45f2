using static Lexora.Engine.Condition;

namespace Lexora.FTUE;

/// <summary>
/// Shows where the first picture belongs if the player makes no move for some seconds. Until then the popup is open but
/// invisible, and doesn't block input.
/// </summary>
public sealed class FTUEContinueLevelPopup
    : BoardTutorial,
        IEventObserver<WordDragStartedEvent>,
        IEventObserver<WordDragEndedEvent>,
        IEventObserver<LevelRestartEvent>,
        IEventObserver<LanguageChangedEvent>
{
    public const int From = 7;
    public const int To = 15;

    /// <summary>Offset from the center of the dragged picture tile to the fingertip of the drawn hand.</summary>
    private static readonly Vector2 Grip = new(48, 44);

    private const string Guide = $"{CONTENT}/Guide";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW],
        Triggers = [APPEAR, HIDE, PART1, PART2, DISAPPEAR],
        States =
        [
            new("Hidden")
            {
                When = { On(APPEAR) },
                Clip = new(0) { Track.Fade(0, 0).On(CONTENT) },
            },
            new(PART1)
            {
                When = { On(PART1) },
                From = ["Hidden"],
                Clip = new(0.3f) { Track.Fade(0, 1).On(CONTENT), { 0, nameof(SoundHelper.PlayTooltipAppearSound) } },
            },
            // The target tile stays highlighted during the drag.
            new(PART2)
            {
                When = { On(PART2) },
                Clip = new(0.15f) { Track.Fade(1, 0).On(Guide) },
            },
            new("Back")
            {
                When = { On(PART1) },
                From = [PART2],
                Clip = new(0.3f) { Track.Fade(0, 1).On(Guide) },
            },
            new(DISAPPEAR)
            {
                When = { On(DISAPPEAR) },
                Clip = new(0.15f) { Track.Fade(1, 0).On(CONTENT), { 0.15f, nameof(Closed) } },
            },
        ],
    };

    private readonly SceneObject targetHighlight = Spotlight.Build(1, glowing: 1, isDark: false);
    private readonly SceneObject guide;
    private readonly Picture picture = new();
    private bool isAppeared;

    private FTUEContinueLevelPopup() =>
        guide = GuidingHand.Build(new("Picture") { Box.Square(124, x: -Grip.X, y: Grip.Y), picture });

    protected override AnimationStateMachine Clips => StateMachine;

    protected override IEnumerable<SceneObject> AllowedTargets => [];

    private static WordManager Board => WordManager.Instance;

    public static SceneObject Build()
    {
        var popUp = new FTUEContinueLevelPopup();
        var tree = popUp.BuildTree(popUp.targetHighlight, popUp.guide);
        tree.Add(new SoundHelper());
        return tree;
    }

    public void OnNotify(WordDragStartedEvent started)
    {
        if (isAppeared)
        {
            guide.Get<GuidingHand>()!.Hide();
            PopUpAnimator!.Trigger(PART2);
            Run(async token =>
            {
                await Frame.Until(static () => !IsTileDragged(), token);
                UpdateLayout();
                PopUpAnimator!.Trigger(PART1);
            });
        }
    }

    public void OnNotify(WordDragEndedEvent ended)
    {
        if (ended.wasSuccessfulDrop)
        {
            Closed();
        }
    }

    public void OnNotify(LevelRestartEvent restart) => Closed();

    public void OnNotify(LanguageChangedEvent changed) => Closed();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        isAppeared = false;
        guide.Get<GuidingHand>()!.Hide();

        // Count this popup as closed, so that other popups and the level's end don't wait for it.
        VirtualClosed();
        Subscribe(CloseForOtherPopup, on => PopUpsManager.OnPopupShow += on, off => PopUpsManager.OnPopupShow -= off);
        Run(TryAppear);
    }

    protected override void UpdateLayout()
    {
        if (isAppeared && Board.GetWordAtGridIndex(From) is { } tile)
        {
            var from = GetCell(From).Area;
            var target = GetCell(To);
            var to = target.Area;
            picture.Name = Board.GetEmojiSprite(tile.WordText) ?? "";
            targetHighlight.Get<Spotlight>()!.Highlight(target);

            // The hand stops below the word, so that the word stays readable.
            guide
                .Get<GuidingHand>()!
                .Show(
                    Grip + new Vector2(from.MidX, from.MidY),
                    Grip + new Vector2(to.MidX, to.MidY + (0.3f * to.Height)),
                    HandSide.Right
                );
        }
    }

    private async Task TryAppear(CancellationToken token)
    {
        await Frame.Delay(ConfigController.Instance.GetConfig<GameplaySettings>().delayFTUEContinueLevel, token);

        // Don't interrupt a drag.
        await Frame.Until(static () => FTUEManager.IsBoardAtRest, token);
        if (!DragTutorial.Completes(From, To))
        {
            Closed();
            return;
        }

        isAppeared = true;
        IsCompleted = true;
        UpdateLayout();
        PopUpAnimator!.Trigger(PART1);
    }

    private void CloseForOtherPopup()
    {
        if (PopUpsManager.CurrentPopUp != this)
        {
            Log.Info("Closing due to any popup opened");
            Closed();
        }
    }
}
