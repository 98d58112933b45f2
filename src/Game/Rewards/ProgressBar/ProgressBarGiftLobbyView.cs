using static Lexora.Engine.Condition;

namespace Lexora.GiftProgressBar;

/// <summary>
/// Shows the progress towards the next reward or feature. After a win, the bar keeps its old value until the level path
/// has moved, and then fills.
/// </summary>
public sealed class ProgressBarGiftLobbyView
    : Component,
        IEventObserver<ProgressBarProgressChangedEvent>,
        IEventObserver<ProgressBarCompletedEvent>,
        IEventObserver<ProgressBarRewardPresentationCompleteEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<LevelStartedEvent>,
        IManualEventObserver
{
    private const string COMPLETED_TRIGGER = "Claim";
    private const string PROGRESS_TRIGGER = "Added";
    private const string Icon = "Icon";
    private const float TweenDuration = 0.5f;

    /// <summary>Max seconds that a reward waits for the bar's animation.</summary>
    private const float AnimationTimeout = 3;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [PROGRESS_TRIGGER, COMPLETED_TRIGGER],
        States =
        [
            new("Rest"),
            new(COMPLETED_TRIGGER)
            {
                When = { On(COMPLETED_TRIGGER) },

                // Cancel the animation for increased progress, because this clip includes it.
                Entered = static animator => animator.Reset(PROGRESS_TRIGGER),
                Clip = new(TweenDuration + 0.1f)
                {
                    Track
                        .Keyframes(Channel.Rotation, (0.3f, 0), (0.45f, 12), (0.65f, -12), (0.85f, 8), (1, 0))
                        .On(Icon),
                    Track.Keyframes(Channel.Scale, (0.3f, 1), (0.6f, 1.25f), (1, 1)).On(Icon),
                    { 0.7f * TweenDuration, nameof(OnProgressCompleted) },
                    { TweenDuration + 0.1f, nameof(OnProgressAnimationComplete) },
                },
                Next = "Rest",
            },
            new(PROGRESS_TRIGGER)
            {
                When = { On(PROGRESS_TRIGGER) },
                Clip = new(TweenDuration) { { 0, nameof(OnProgressIncreased) } },
                Next = "Rest",
            },
        ],
    };

    private readonly Slider progressBar = new()
    {
        From = Slider.End.Reading,
        Fill = Palette.Moves,
        Track = Mode.Normal.BarTrack,
    };
    private readonly Label progressText = new("", TextStyles.Title with { Size = 46 });
    private readonly SceneObject heading = Caption.Build(
        Box.Stretch(136, 6, 150, 54),
        "",
        TextStyles.Row with
        {
            Size = 36,
            Align = SKTextAlign.Left,
        }
    );
    private readonly Picture giftIcon = new("", Palette.Ink);
    private readonly Cue claimed = new();
    private readonly Group group = new();

    /// <summary>Whether a level was won and the level path hasn't moved to the next level yet.</summary>
    private bool isWaitingForPath;
    private bool shouldShowPopupAfterAnimation;
    private (int Index, int Progress) lastShown = (-1, -1);

    private static ProgressBarGiftManager Manager => ProgressBarGiftManager.Instance;

    public static SceneObject Build(Box box)
    {
        var view = new ProgressBarGiftLobbyView();
        return new("Next new thing")
        {
            box,
            new BitmapCache(),
            new Shape(
                Bodies.Flat(Palette.Paper.Fade(0.94f), 36) with
                {
                    Shadow = new(4, 7, Palette.Shadow.Fade(0.2f)),
                }
            ),
            view.group,
            view,
            new Animator(StateMachine) { Clock = Time.Unscaled },
            RightToLeftMirror.AddTo(
                new(Icon)
                {
                    Box.Square(84, Anchor.Left, 26),
                    new Shape(Bodies.Flat(Palette.Butter)),
                    new SceneObject("Picture") { Box.Square(60), view.giftIcon },
                }
            ),
            RightToLeftMirror.AddTo(view.heading),
            RightToLeftMirror.AddTo(new("Bar") { Box.Stretch(136, 66, 150, 16), view.progressBar }),
            RightToLeftMirror.AddTo(new("Count") { Box.Sized(130, 80, Anchor.Right, -10), view.progressText }),
        };
    }

    /// <summary>
    /// Shows a popup for each progress bar reward that the player has reached but not seen yet, one after another.
    /// Returns whether any popup was shown.
    /// </summary>
    public async Task<bool> ShowGifts(CancellationToken token)
    {
        var isAnyShown = false;

        // Also show rewards that the player has reached on another device.
        Manager.SyncPendingRewardFromLevelProgress();
        while (Manager.IsFeatureAvailable && Manager.IsRewardPendingPresentation)
        {
            if (shouldShowPopupAfterAnimation)
            {
                await claimed.Wait(AnimationTimeout, token);
                token.ThrowIfCancellationRequested();
                shouldShowPopupAfterAnimation = false;
            }

            await PopUpsManager.WhenAllClosed(token);
            if (!Manager.TryShowCurrentRewardPopup())
            {
                break;
            }

            isAnyShown = true;
            await PopUpsManager.WhenAllClosed(token);
        }

        return isAnyShown;
    }

    public void Refresh()
    {
        var isShown = Manager.IsFeatureAvailable && !Manager.AllRewardsCompleted;
        group.Alpha = isShown ? 1 : 0;
        group.Interactable = isShown;

        // Fill the bar only while the player can see it.
        if (isShown && !isWaitingForPath && IsActiveAndEnabled)
        {
            UpdateProgressDisplay();
        }
    }

    public void OnNotify(ProgressBarProgressChangedEvent changed)
    {
        isWaitingForPath = false;
        Refresh();
    }

    public void OnNotify(ProgressBarCompletedEvent completed)
    {
        Refresh();

        // Let the reward wait for the bar's animation. If a popup is open, for example with the previous reward, show
        // the new reward directly after it instead.
        shouldShowPopupAfterAnimation = IsActiveAndEnabled && !PopUpsManager.PopUpOpen;
        Get<Animator>()!.Trigger(COMPLETED_TRIGGER);
    }

    public void OnNotify(ProgressBarRewardPresentationCompleteEvent presented) => Refresh();

    public void OnNotify(LevelCompletedEvent completed) =>
        isWaitingForPath |= completed.gameType == GameType.MainGame && lastShown.Index >= 0;

    /// <summary>Resets the animation state if the player starts the next level without seeing the lobby.</summary>
    public void OnNotify(LevelStartedEvent started) => isWaitingForPath = shouldShowPopupAfterAnimation = false;

    public void OnProgressIncreased()
    {
        AudioService.PlaySFX("progress_bar_gift_progress");
        HapticsManager.Instance.PlayLightImpact();
    }

    public void OnProgressCompleted()
    {
        AudioService.PlaySFX("progress_bar_gift_complete");
        HapticsManager.Instance.PlayLightImpact();
    }

    /// <summary>Called at the end of the bar's animation. Opens the reward that waits for it.</summary>
    public void OnProgressAnimationComplete()
    {
        shouldShowPopupAfterAnimation = false;
        claimed.Raise();
    }

    protected override void OnCreated() => EventManager.Instance.SubscribeAll(this);

    protected override void OnDestroyed() => EventManager.Instance?.UnsubscribeAll(this);

    protected override void OnEnabled() => Refresh();

    /// <summary>Marks the bar's animation as complete, so that no reward keeps waiting for it.</summary>
    protected override void OnDisabled() => OnProgressAnimationComplete();

    private void UpdateProgressDisplay()
    {
        var index = Manager.CurrentRewardIndex;
        var current = Manager.CurrentProgress;
        var required = Manager.RequiredProgress;
        var isSameStep = index == lastShown.Index;
        var hasIncreased = current > lastShown.Progress;
        if (isSameStep && current == lastShown.Progress)
        {
            return;
        }

        lastShown = (index, current);
        var step = Manager.CurrentRewardData!;
        giftIcon.Name = GetPictureName(step.kind);
        heading
            .Get<Caption>()!
            .SetTextByKey(
                step.kind == ProgressBarGiftKind.Reward ? LocallyKeys.GIFT_MILESTONE_CALLOUT : LexoraKeys.NEW_AT_LEVEL,
                ("{X}", $"{Manager.CurrentRewardLevel}")
            );
        progressText.Text = $"{current}/{required}";
        Tween.Kill(progressBar);
        var from = progressBar.Value;
        var to = required > 0 ? (float)current / required : 0;
        if (!isSameStep)
        {
            progressBar.Value = to;
            return;
        }

        Tween.Run(
            progressBar,
            TweenDuration,
            progress => progressBar.Value = from + (to - from) * progress,
            Ease.Linear,
            clock: Time.Unscaled
        );
        if (hasIncreased)
        {
            Get<Animator>()!.Trigger(PROGRESS_TRIGGER);
        }
    }

    private static string GetPictureName(ProgressBarGiftKind kind) =>
        kind switch
        {
            ProgressBarGiftKind.Category => "✨",
            ProgressBarGiftKind.ColoredLevel => "🎨",
            ProgressBarGiftKind.HardLevel => "🌙",
            ProgressBarGiftKind.GluedTilesLevel => "🔗",
            ProgressBarGiftKind.ScrewdriverLevel => "🪛",
            _ => "gift sky",
        };
}
