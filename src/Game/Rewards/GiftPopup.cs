namespace Lexora.Rewards;

/// <summary>Shows up to three rewards in a gift box. The caller grants the rewards.</summary>
public sealed class GiftPopup : MedalPopup
{
    private const int MaxRewards = 3;

    private readonly SceneObject gift = OpeningGift.Build(Box.Square(PictureSide));
    private readonly SceneObject rewards = new("Rewards")
    {
        Box.At(60, 990, 960, 330),
        new Line { Spacing = 30 },
    };
    private readonly IReadOnlyList<GiftRewardView> rewardViews;

    private readonly IReadOnlyList<SceneObject> notes =
    [
        .. Enumerable
            .Range(0, MaxRewards)
            .Select(static _ =>
                Caption.Build(
                    Box.Sized(248, 36, Anchor.Bottom, 0, 26),
                    "",
                    TextStyles.Small with
                    {
                        Size = 30,
                        MaxLines = 1,
                    }
                )
            ),
    ];

    /// <summary>Explains a reward that starts immediately.</summary>
    private readonly SceneObject explanation = Caption.Build(
        Box.At(120, 1350, 840, 130),
        LexoraKeys.NO_ADS_STARTS_NOW,
        TextStyles.Paragraph with
        {
            Fill = Palette.Paper,
            MaxLines = 2,
        }
    );
    private Action? _onCollected;
    private int hints;

    private GiftPopup()
    {
        foreach (var note in notes)
        {
            rewards.Add(
                new("Reward")
                {
                    Box.Sized(276, 330),
                    new Shape(Bodies.Slab(SurfaceStyle.Porcelain, 44, 12)),
                    GiftRewardView.Build(Box.Stretch(bottom: 12), 148),
                    note,
                }
            );
        }

        rewardViews = [.. rewards.Children.Select(static reward => reward.Find<GiftRewardView>()!)];
    }

    public override bool UseSystemBackButton => false;

    /// <summary>
    /// Always true, so that the gift ignores clicks at first. It can open when the player clicks Play or another
    /// button, and a double click there must not close the gift immediately.
    /// </summary>
    protected override bool OpensAutomatically => true;

    /// <summary>The gift ignores clicks until all rewards have come out of it.</summary>
    protected override float ReactionTime => OpeningGift.RevealTime - AppearTime;

    public static SceneObject Build()
    {
        var popUp = new GiftPopup();
        return Celebration.AddTo(
            popUp.WithMedal(popUp.gift, LocallyKeys.CONGRATULATIONS, popUp.rewards, popUp.explanation)
        );
    }

    /// <inheritdoc cref="Initialize(IReadOnlyList{Reward}, Action, string)"/>
    public void Initialize(Reward reward, Action? onCollected) => Initialize([reward], onCollected);

    /// <summary>
    /// Shows the first three rewards. If the list is empty, the popup keeps the rewards that it showed before.
    /// </summary>
    /// <param name="onCollected">Called when the player closes the popup.</param>
    /// <param name="picture">The picture of the closed gift.</param>
    public void Initialize(IReadOnlyList<Reward> rewards, Action? onCollected, string picture = "gift")
    {
        gift.Get<OpeningGift>()!.PictureName = picture;
        _onCollected = onCollected;
        hints = rewards.Sum(RewardType.Hints);
        explanation.Active = rewards.Sum(RewardType.NoAds) > 0;
        for (var index = 0; rewards.Count > 0 && index < rewardViews.Count; index++)
        {
            rewardViews[index].Initialize(rewards.ElementAtOrDefault(index));
            rewardViews[index].Object.Parent!.Active = index < rewards.Count;
            notes[index].Get<Caption>()!.Words =
                index < rewards.Count ? RewardKind.Of(rewards[index].type).Subtitle : "";
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        gift.Get<OpeningGift>()!.RevealItems([.. rewards.Children], opening: Celebrate);
    }

    public override void AppearSound()
    {
        AudioService.PlaySFX("reward_popup_appear");
        HapticsManager.Instance.PlaySuccess();
    }

    public override void OnPointerClick(PointerEvent press)
    {
        if (InputEnabled)
        {
            AudioService.PlaySFX("button_click");
            TapToContinueButtonClicked();
        }
    }

    private void Celebrate() => Object.Find<Celebration>()!.Play(bursts: 2);

    public void TapToContinueButtonClicked()
    {
        HintButton.QueueNewHintsAnimation(hints);
        _onCollected?.Invoke();
        Close();
    }
}
