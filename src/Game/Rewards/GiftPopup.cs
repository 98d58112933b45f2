namespace Lexora.Rewards;

/// <summary>Shows what the player gets. Whoever opens it has granted that already.</summary>
public sealed class GiftPopup : MedalPopup
{
    private const int MostRewards = 3;

    /// <summary>Seconds in which the gift shakes, and in which it gives out what is in it.</summary>
    private const float ShakeTime = 0.45f;
    private const float OpenTime = 0.4f;

    private readonly SceneObject rewards = new("Rewards") { Box.At(60, 990, 960, 330), new Line { Spacing = 30 } };
    private readonly IReadOnlyList<GiftRewardView> rewardViews;
    private Action? _onCollected;
    private int hints;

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
        hints = rewards.Where(static reward => reward.type == RewardType.Hints).Sum(static reward => reward.amount);
        for (var place = 0; rewards.Count > 0 && place < rewardViews.Count; place++)
        {
            rewardViews[place].Initialize(rewards.ElementAtOrDefault(place));
            rewardViews[place].Object.Parent!.Active = place < rewards.Count;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var gift = Object.FindAll<Picture>().First(static picture => picture.Name == "🎁").Box;
        ShowOpening(gift, 0);
        Tween.Delay(
            0.3f,
            () => Tween.Run(
                this,
                ShakeTime,
                part => gift.Turn = 9 * MathF.Sin(6 * MathF.PI * part),
                Ease.Linear,
                () => Tween.Run(this, OpenTime, part => ShowOpening(gift, part), Ease.OutBack, clock: Time.Unscaled),
                Time.Unscaled),
            this);
    }

    /// <summary>What the player gets comes out of the gift, each to its own place.</summary>
    private void ShowOpening(Box gift, float part)
    {
        gift.Scale = new(1 + (0.25f * MathF.Sin(MathF.PI * Math.Clamp(part, 0, 1))));
        foreach (var reward in rewards.Children)
        {
            reward.Box.Scale = new(Math.Max(0.01f, part));
            reward.Box.Offset = (1 - part) * new Vector2(rewards.Box.Width / 2 - reward.Box.Position.X, 600);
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

    /// <remarks>Coins count in the lobby when the player has seen them.</remarks>
    public void TapToContinueButtonClicked()
    {
        HintButton.Expect(hints);
        EventManager.Instance.Notify(new CoinWalletUpdateEvent());
        _onCollected?.Invoke();
        Close();
    }
}
