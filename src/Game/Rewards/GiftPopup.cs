namespace Lexora.Rewards;

/// <summary>Shows what the player gets. Whoever opens it has granted that already.</summary>
public sealed class GiftPopup : MedalPopup
{
    private const int MostRewards = 3;

    /// <summary>Seconds until the gift shakes, in which it does, and in which it opens and gives out what is in it.</summary>
    private const float RestTime = 0.3f;
    private const float ShakeTime = 0.45f;
    private const float OpenTime = 0.75f;

    /// <summary>The parts of the opening after which the next reward comes, and which each takes.</summary>
    private const float RewardLag = 0.12f;
    private const float RewardWay = 0.66f;

    /// <summary>How high the rewards rise out of the gift on their way.</summary>
    private const float Rise = 210;

    private readonly SceneObject gift = OpeningGift.Build(Box.Square(PictureSide));
    private readonly SceneObject rewards = new("Rewards") { Box.At(60, 990, 960, 330), new Line { Spacing = 30 } };
    private readonly IReadOnlyList<GiftRewardView> rewardViews;

    /// <summary>A time alone doesn't say what is given.</summary>
    private readonly IReadOnlyList<SceneObject> notes =
    [
        .. Enumerable.Range(0, MostRewards).Select(static _ =>
            Caption.Build(Box.Sized(248, 36, Anchor.Bottom, 0, 26), LocallyKeys.SHOP_NO_ADS_TITLE, TextStyles.Small with { Size = 30, Lines = 1 })),
    ];
    private Action? _onCollected;
    private int hints;

    private GiftPopup()
    {
        foreach (var note in notes)
        {
            rewards.Add(new("Reward")
            {
                Box.Sized(276, 330),
                new Shape(Bodies.Slab(Coat.Porcelain, 44, 12)),
                GiftRewardView.Build(Box.Stretch(bottom: 12), 148),
                note,
            });
        }

        rewardViews = [.. rewards.Children.Select(static reward => reward.Find<GiftRewardView>()!)];
    }

    public override bool UseSystemBackButton => false;

    public static SceneObject Build()
    {
        var popUp = new GiftPopup();
        return popUp.WithMedal(popUp.gift, LocallyKeys.CONGRATULATIONS, popUp.rewards);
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
            notes[place].Active = rewards.ElementAtOrDefault(place)?.type == RewardType.NoAds;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowOpening(0);
        Tween.Delay(
            RestTime,
            () => Tween.Run(
                this,
                ShakeTime,
                part => gift.Box.Turn = 9 * MathF.Sin(6 * MathF.PI * part),
                Ease.Linear,
                () => Tween.Run(this, OpenTime, ShowOpening, Ease.Linear, clock: Time.Unscaled),
                Time.Unscaled),
            this);
    }

    /// <summary>The lid flies off, and what the player gets comes out one after the other, each to its own place.</summary>
    private void ShowOpening(float part)
    {
        var box = gift.Get<OpeningGift>()!;
        box.Opened = Ease.Out[part];
        foreach (var (place, reward) in rewards.Children.Index())
        {
            var way = Math.Clamp((part - (place * RewardLag)) / RewardWay, 0, 1);
            reward.Box.Scale = new(Math.Max(0.01f, Ease.OutBack[way]));
            reward.Box.Offset = ((1 - Ease.InOut[way]) * (reward.Box.PositionAt(box.MouthOnCanvas) - reward.Box.Position)) + new Vector2(0, Rise * MathF.Sin(MathF.PI * way));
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
