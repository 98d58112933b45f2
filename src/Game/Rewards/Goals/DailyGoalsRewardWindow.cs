namespace Lexora.DailyGoals;

/// <summary>Shows the reward for completing all daily goals. Closes automatically.</summary>
public sealed class DailyGoalsRewardWindow : PopUp
{
    private const float HideTimeout = 5;

    private readonly SceneObject gift = OpeningGift.Build(Box.Square(150), "gift fern");
    private readonly SceneObject reward = new("Reward")
    {
        Box.At(202, 275, 376, 168),
        new Shape(Bodies.Flat(Palette.Butter, 40)),
        GiftRewardView.Build(Box.Stretch(), 100, isHorizontal: true, sign: "+"),
    };
    private readonly Slider timeLeft = new() { Fill = Palette.Muted, Track = Palette.Panel };

    protected override float AutoCloseDelay => HideTimeout;

    protected override bool OpensAutomatically => true;

    /// <summary>The window ignores clicks until the reward has come out of the gift.</summary>
    protected override float ReactionTime => OpeningGift.RevealTime - AppearTime;

    public static SceneObject Build()
    {
        var popUp = new DailyGoalsRewardWindow();
        return Celebration.AddTo(
            popUp.BuildTree(
                Card.Build(
                    Box.Sized(780, 554),
                    Emblem.BuildWithRays(ShadePalette.Honey.Light, popUp.gift),
                    Caption.Build(Box.At(60, 156, 660, 100), LocallyKeys.DAILY_GOALS_REWARD_TITLE, TextStyles.Title),
                    popUp.reward,
                    new SceneObject("Time") { Box.At(290, 488, 200, 12), popUp.timeLeft }
                )
            )
        );
    }

    /// <summary>Shows hints that have already been granted.</summary>
    public static PopUp? Show(int hints)
    {
        var window = PopUpsManager.ShowPopUp<DailyGoalsRewardWindow>();
        window?.Setup(hints);
        return window;
    }

    public override void AppearSound()
    {
        AudioService.PlaySFX("reward_popup_appear");
        HapticsManager.Instance.PlaySuccess();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        gift.Get<OpeningGift>()!.RevealItems([reward], areFar: false, Celebrate);
        Tween.Kill(timeLeft);
        Tween.Run(timeLeft, HideTimeout, progress => timeLeft.Value = 1 - progress, Ease.Linear, clock: Time.Unscaled);
    }

    /// <summary>Closes the popup on a click anywhere.</summary>
    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    private void Celebrate() => Object.Find<Celebration>()!.Play(bursts: 2, CardScaler.FindCard(this));

    private void Setup(int hints)
    {
        reward.Find<GiftRewardView>()!.Initialize(new(RewardType.Hints, hints));
        EventManager.Instance.Notify(new DailyGoalsRewardCollected(hints, DailyGoalsManager.Instance.DayIndex));
    }
}
