namespace Lexora.Rewards;

/// <summary>Shows what the player gets. Whoever opens it has granted that already.</summary>
public sealed class GiftPopup : MedalPopup
{
    private const int MostRewards = 3;

    private readonly SceneObject rewards = new("Rewards") { Box.At(60, 990, 960, 330), new Line { Spacing = 30 } };
    private readonly IReadOnlyList<GiftRewardView> rewardViews;
    private Action? _onCollected;

    private GiftPopup()
    {
        for (var number = 0; number < MostRewards; number++)
        {
            rewards.Add(new("Reward")
            {
                Box.Sized(276, 330),
                new Shape(Bodies.Slab(Coat.Porcelain, 44, 12)),
                GiftRewardView.Build(Box.Stretch(bottom: 12), 148),
            });
        }

        rewardViews = [.. rewards.Children.Select(static reward => reward.Find<GiftRewardView>()!)];
    }

    public override bool UseSystemBackButton => false;

    public static SceneObject Build()
    {
        var popUp = new GiftPopup();
        return popUp.WithMedal("🎁", LocallyKeys.CONGRATULATIONS, popUp.rewards);
    }

    /// <param name="onCollected">Called when the player goes on.</param>
    public void Initialize(Reward reward, Action? onCollected) => Initialize([reward], onCollected);

    /// <summary>Shows the first three rewards; without any, those of the last time stay.</summary>
    public void Initialize(IReadOnlyList<Reward> rewards, Action? onCollected)
    {
        _onCollected = onCollected;
        for (var place = 0; rewards.Count > 0 && place < rewardViews.Count; place++)
        {
            rewardViews[place].Initialize(rewards.ElementAtOrDefault(place));
            rewardViews[place].Object.Parent!.Active = place < rewards.Count;
        }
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

    public void TapToContinueButtonClicked()
    {
        Close();
        _onCollected?.Invoke();
    }
}
