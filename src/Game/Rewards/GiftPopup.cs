namespace Lexora.Rewards;

/// <summary>
/// Shows up to three rewards in a gift box. The caller grants the rewards. A click anywhere closes the popup.
/// </summary>
public sealed class GiftPopup : PopUp
{
    private const int MaxRewards = 3;

    private readonly SceneObject gift = OpeningGift.Build(Box.Square(150));
    private readonly SceneObject rewards = new("Rewards")
    {
        Box.Sized(820, 290),
        new Line { Spacing = 20 },
    };
    private readonly IReadOnlyList<GiftRewardView> rewardViews;

    private readonly IReadOnlyList<SceneObject> notes =
    [
        .. Enumerable
            .Range(0, MaxRewards)
            .Select(static _ =>
                Caption.Build(
                    Box.Sized(240, 36, Anchor.Bottom, 0, 16),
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
    private readonly SceneObject explanation = Paragraph.Build(780, LexoraKeys.NO_ADS_STARTS_NOW);
    private Action? _onCollected;
    private int hints;

    private GiftPopup()
    {
        foreach (var note in notes)
        {
            rewards.Add(
                new("Reward")
                {
                    Box.Sized(260, 290),
                    new Shape(Bodies.Flat(Palette.Butter, 40)),
                    GiftRewardView.Build(Box.Stretch(), 124),
                    note,
                }
            );
        }

        rewardViews = [.. rewards.Children.Select(static reward => reward.Find<GiftRewardView>()!)];
    }

    public override bool UseSystemBackButton => false;

    protected override SKColor DimmerColor => MedalPopup.Darkness;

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
            popUp.BuildTree(
                Card.Rows(
                    156,
                    24,
                    Emblem.BuildWithRays(ShadePalette.Honey.Light, popUp.gift),
                    Caption.Build(Box.Sized(820, 100), LocallyKeys.CONGRATULATIONS, TextStyles.Title),
                    popUp.rewards,
                    popUp.explanation
                ),
                new SceneObject("Canvas") { Box.Canvas(), TapToContinueLabel.Build(1600) }
            )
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
        gift.Get<OpeningGift>()!.RevealItems([.. rewards.Children], areFar: false, Celebrate);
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

    private void Celebrate() => Object.Find<Celebration>()!.Play(bursts: 2, CardScaler.FindCard(this));

    public void TapToContinueButtonClicked()
    {
        HintButton.QueueNewHintsAnimation(hints);
        _onCollected?.Invoke();
        Close();
    }
}
