using static Lexora.Engine.Condition;

namespace Lexora.DailyGoals;

/// <summary>The daily goals in the lobby: a compact strip that expands into a card.</summary>
public sealed class DailyGoalsUIController : Component
{
    private const string UNLOCKED = "Unlocked";
    private const string EXPANDED = "Expanded";
    private const string FTUE = "FTUE";
    private const string Strip = "Strip";
    private const string Open = "Open";
    private const float StripHeight = 128;

    /// <summary>Height of the expanded card without its goals.</summary>
    private const float FrameHeight = 200;
    private const float GoalHeight = 132;

    // The card is at least high enough for two goals, because the gift needs this height.
    private const int MinGoals = 2;

    /// <summary>Scale of the strip's height and content after all goals were reached.</summary>
    private const float DoneScale = 0.75f;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [UNLOCKED, EXPANDED, FTUE],
        States =
        [
            new("Hidden")
            {
                When = { IfNot(UNLOCKED) },
                Clip = new(0)
                {
                    Track.Fade(0, 0).On(Strip),
                    Track.Fade(0, 0).On(Open),
                    { 0, nameof(UpdateInteractivity) },
                },
            },
            new(FTUE)
            {
                When = { { If(FTUE), If(UNLOCKED), IfNot(EXPANDED) } },
                Clip = new(0.9f)
                {
                    Track.Fade(0, 1, end: 0.25f).On(Strip),
                    Track.Fade(0, 0).On(Open),
                    Track.Keyframes(Channel.Scale, (0, 0.85f), (0.35f, 1.04f), (0.6f, 0.99f), (1, 1)).On(Strip),
                    { 0, nameof(UpdateInteractivity) },
                    { 0.9f, nameof(OnIntroductionEnded) },
                },
                Next = "Idle",
            },
            new("Folding")
            {
                When = { { If(UNLOCKED), IfNot(EXPANDED) } },
                From = [EXPANDED],
                Clip = new(0.18f)
                {
                    Track.Fade(0, 1).On(Strip),
                    Track.Fade(1, 0).On(Open),
                    { 0, nameof(UpdateInteractivity) },
                },
                Next = "Idle",
            },
            new("Idle")
            {
                When = { { If(UNLOCKED), IfNot(EXPANDED) } },
                Clip = new(0) { Track.Fade(0, 0).On(Open), { 0, nameof(UpdateInteractivity) } },
            },
            new(EXPANDED)
            {
                When = { { If(UNLOCKED), If(EXPANDED) } },
                Clip = new(0.25f)
                {
                    Track.Fade(1, 0, end: 0.5f).On(Strip),
                    Track.Fade(0, 1).On(Open),
                    Track.Move(new(0, 30), Vector2.Zero, Ease.OutBack).On(Open),
                    { 0, nameof(UpdateInteractivity) },
                },
            },
        ],
    };

    private readonly Group stripGroup = new();
    private readonly Group openGroup = new();
    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly SceneObject compactParent = RightToLeftMirror.AddTo(new("Goals") { Box.Stretch(24, 0, 380, 0) });
    private readonly SceneObject expandedParent = RightToLeftMirror.AddTo(
        new("Goals")
        {
            Box.At(36, 156, 760, 400),
            new Stack
            {
                IsVertical = true,
                Spacing = 36,
                Align = 0,
            },
        }
    );
    private readonly SceneObject stripGift = RightToLeftMirror.AddTo(
        new("Gift") { Box.Square(92, Anchor.Right, -20, 0), new Picture("gift fern") }
    );
    private readonly SceneObject stripTick = RightToLeftMirror.AddTo(
        new("Taken")
        {
            Box.Square(56, Anchor.Right, -38, 0),
            new Shape(Bodies.Flat(Palette.Leaf)),
            new SceneObject("Sign") { Box.Stretch(12, 12, 12, 12), new Picture("tick", SKColors.White) },
        }
    );
    private readonly SceneObject stripContent;
    private readonly SceneObject title = RightToLeftMirror.AddTo(
        Caption.Build(
            Box.At(44, 30, 560, 84),
            LocallyKeys.DAILY_GOAL_TITLE,
            TextStyles.Title with
            {
                Size = 60,
                Align = SKTextAlign.Left,
            }
        )
    );
    private readonly SystemBackHandler back = new() { Enabled = false };
    private readonly VexTimer stripTimer = new();
    private readonly VexTimer openTimer = new();
    private readonly DailyGoalsGiftBox giftBoxController;
    private readonly SceneObject giftBox;
    private readonly SceneObject tip;

    private DailyGoalsUIController(float width)
    {
        stripContent = new("Content")
        {
            Box.Sized(width, StripHeight),
            compactParent,
            RightToLeftMirror.AddTo(
                TimeLeft.Build(Box.Sized(240, 80, Anchor.Right, -120), stripTimer, 38, Palette.InkSoft)
            ),
            stripGift,
            stripTick,
        };
        (giftBox, tip) = DailyGoalsGiftBox.Build(Box.Sized(168, 236, Anchor.Right, -36, -56), title);
        giftBoxController = giftBox.Get<DailyGoalsGiftBox>()!;
        back.OnSystemBack = ToggleUI;
    }

    /// <summary>Raised when the card expands over the controls below it, or collapses.</summary>
    public event Action<bool>? ExpandedChanged;

    public bool IsExpanded { get; private set; }

    private static DailyGoalsManager Manager => DailyGoalsManager.Instance;

    public static SceneObject Build(Box box)
    {
        var panel = new DailyGoalsUIController(box.Size.X);
        var card = Bodies.Flat(Palette.Paper, 48) with { Shadow = new(5, 8, Palette.Shadow.Fade(0.22f)) };
        return new("Daily goals")
        {
            box,
            panel,
            panel.back,
            panel.animator,
            new SceneObject(Strip)
            {
                Box.Sized(box.Size.X, StripHeight, Anchor.Top),
                panel.stripGroup,
                new BitmapCache(),
                new Shape(card),
                new OrreryButton { OnClicked = panel.ToggleUI },
                panel.stripContent,
            },
            new SceneObject(Open)
            {
                Box.Sized(box.Size.X, 0, Anchor.Top),
                panel.openGroup,
                new Shape(card),
                new OrreryButton { OnClicked = panel.ToggleUI },
                panel.title,
                RightToLeftMirror.AddTo(
                    Caption.Build(
                        Box.At(610, 24, 300, 40),
                        LexoraKeys.NEW_GOALS_IN,
                        TextStyles.Paragraph with
                        {
                            Size = 34,
                            MaxLines = 1,
                        }
                    )
                ),
                RightToLeftMirror.AddTo(TimeLeft.Build(Box.At(610, 64, 300, 56), panel.openTimer, 38, Palette.InkSoft)),
                RightToLeftMirror.AddTo(CollapseIcon()),
                panel.expandedParent,
                RightToLeftMirror.AddTo(panel.giftBox),
                panel.tip,
            },
        };
    }

    /// <summary>
    /// Introduces the daily goals if the player hasn't seen them before. Then shows the rewards that the player hasn't
    /// seen yet.
    /// </summary>
    public async Task ShowReward(CancellationToken token)
    {
        if (
            Manager.IsUnlocked
            && !SaveManager.IsDailyGoalSplashFTUECompleted
            && PopUpsManager.ShowPopUp<FTUEDailyGoalsPopup>() is { } introduction
        )
        {
            SaveManager.IsDailyGoalSplashFTUECompleted = true;
            EventManager.Instance.Notify(new FTUEDailyGoalsStartedEvent(SaveManager.CurrentLevel));
            await introduction.Finished.WaitAsync(token);
            Refresh();
        }

        if (Manager.UnseenReward > 0 && DailyGoalsRewardWindow.Show(Manager.UnseenReward) is { } window)
        {
            Manager.UnseenReward = 0;
            await window.Finished.WaitAsync(token);
        }
    }

    public void ToggleUI() => SetExpanded(!IsExpanded);

    public void SetExpanded(bool expanded)
    {
        Expand(expanded);
        DailyGoalsAnalytics.SendPanelTapped(expanded);
    }

    protected override void OnEnabled()
    {
        Log.Info($"[DailyGoals][QA]: IsUnlocked = {Manager.IsUnlocked}, Level = {SaveManager.CurrentLevel}");
        Manager.Unlock();

        // Grant the reward immediately, because the player may leave before it is shown.
        Manager.UnseenReward += Manager.IsUnlocked ? Manager.ClaimReward() : 0;
        Expand(false);
        RebuildUI();
        Refresh();
        Subscribe(RebuildUI, on => Manager.OnNewDay += on, off => Manager.OnNewDay -= off);
        Subscribe(RefreshProgress, on => Manager.OnProgressChanged += on, off => Manager.OnProgressChanged -= off);
    }

    private static TimeSpan Remaining() => DailyGoalsTimerService.Remaining;

    private void Expand(bool expanded)
    {
        IsExpanded = back.Enabled = expanded;
        animator.Set(EXPANDED, expanded);
        giftBoxController.CloseTip();
        ExpandedChanged?.Invoke(expanded);
    }

    private void Refresh()
    {
        var isShown = Manager.IsUnlocked && SaveManager.IsDailyGoalSplashFTUECompleted;
        DailyGoalsAnalytics.SetIsUnlocked(Manager.IsUnlocked);
        animator.Set(FTUE, isShown && !SaveManager.IsDailyGoalFTUECompleted);
        animator.Set(UNLOCKED, isShown);
        if (isShown)
        {
            stripTimer.Initialize(Remaining);
            openTimer.Initialize(Remaining);
        }
    }

    private void RebuildUI()
    {
        giftBoxController.CloseTip();
        foreach (var previous in compactParent.Children.Concat(expandedParent.Children).ToArray())
        {
            previous.DestroyNow();
        }

        foreach (var (index, task) in Manager.Tasks.Index())
        {
            compactParent.Add(DailyGoalItem.BuildCompact(task, index));
            expandedParent.Add(DailyGoalItem.BuildExpanded(task));
        }

        Object.Find(Open)!.Box.Size = new(
            Box.Width,
            FrameHeight + (GoalHeight * Math.Max(MinGoals, Manager.Tasks.Count))
        );
        RefreshProgress();
    }

    private void RefreshProgress()
    {
        foreach (var list in (SceneObject[])[compactParent, expandedParent])
        {
            foreach (var (index, item) in list.Children.Index())
            {
                item.Get<DailyGoalItem>()!.Show(Manager.Tasks[index], Manager.GetProgress(index));
            }
        }

        var isDone = Manager.RewardClaimed;
        stripGift.Active = !isDone;
        stripTick.Active = isDone;
        var scale = isDone ? DoneScale : 1;
        var strip = Object.Find(Strip)!.Box;
        stripContent.Box.Scale = new(scale);
        stripContent.Box.Size = new(Box.Width / scale, StripHeight);
        strip.Size = new(Box.Width, StripHeight * scale);
        strip.Position = new(0, (strip.Size.Y - StripHeight) / 2);
        giftBoxController.UpdateGiftBoxUI();
    }

    /// <summary>
    /// Enables input only for the visible form of the daily goals, which is either the strip or the card.
    /// </summary>
    private void UpdateInteractivity()
    {
        var isShown = animator.IsSet(UNLOCKED);
        stripGroup.BlocksPointer = stripGroup.Interactable = isShown && !IsExpanded;
        openGroup.BlocksPointer = openGroup.Interactable = isShown && IsExpanded;
    }

    private static SceneObject CollapseIcon()
    {
        var icon = new SceneObject("Close") { Box.At(928, 48, 48, 48), new Picture("next", Palette.Ink) };
        icon.Box.Rotation = -90;
        return icon;
    }

    private void OnIntroductionEnded()
    {
        animator.Set(FTUE, false);
        SaveManager.IsDailyGoalFTUECompleted = true;
        EventManager.Instance.Notify(new FTUEDailyGoalsCompletedEvent());
    }
}
