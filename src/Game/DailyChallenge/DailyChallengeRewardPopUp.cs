namespace Lexora.DailyChallenge;

/// <summary>Shows the reward of a completed month: a trophy and hints.</summary>
public sealed class DailyChallengeRewardPopUp : AchievementPopup
{
    private const float HeadHeight = 560;

    private readonly Picture collectibleTrophies = new();
    private readonly Caption descriptionText;
    private readonly GiftRewardView rewardText;
    private readonly SceneObject prize;
    private readonly SceneObject tree;

    private DailyChallengeRewardPopUp()
    {
        var description = Card.Text("", 757);
        var reward = GiftRewardView.Build(Box.Stretch(30, 0, 30, 0), 110, isHorizontal: true, sign: "+");
        descriptionText = description.Get<Caption>()!;
        rewardText = reward.Get<GiftRewardView>()!;
        prize = new("Prize")
        {
            Box.Sized(380, 170, Anchor.Top, 0, -824),
            new Shape(Bodies.Flat(Palette.Butter, 48)),
            reward,
        };
        tree = BuildCelebration(
            Card.Build(
                1260,
                Card.Header(
                    Mode.Daily,
                    HeadHeight,
                    new SceneObject("Rays") { new Rays { Radius = 186 } },
                    new SceneObject("Vase") { Box.Square(400), collectibleTrophies }
                ),
                Caption.Build(Box.At(60, 606, 820, 110), LocallyKeys.CONGRATULATIONS, TextStyles.Result),
                description,
                prize,
                Card.MainButton(LocallyKeys.CLAIM_PRIZE, CloseClicked)
            )
        );
    }

    public static SceneObject Build() => new DailyChallengeRewardPopUp().tree;

    public override void AppearSound()
    {
        AudioService.PlaySFX("daily_challenges_trophy_won");
        HapticsManager.Instance.PlaySuccess();
    }

    public override void Close()
    {
        AudioService.PlaySFX("daily_challenges_trophy_claim");
        HapticsManager.Instance.PlayHeavyImpact();
        base.Close();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var manager = DailyChallengeManager.Instance;
        var month = DailyChallengeManager.Instance.JustCompletedMonthInt;
        rewardText.Initialize(new(RewardType.Hints, manager.HintsPrize));
        prize.Active = manager.HintsPrize > 0;
        collectibleTrophies.Name = DailyChallengeTrophyView.GetPictureName(month);
        descriptionText.SetTextByKey(
            LocallyKeys.DAILY_CHALLENGE_MONTH_COMPLETED,
            ("{X}", DailyChallengeManager.GetMonthName(Math.Max(1, month)))
        );
    }
}
