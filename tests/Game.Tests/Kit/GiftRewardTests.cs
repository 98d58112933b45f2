/*
 * Builds the reward view by hand with two pictures and an amount, initializes it with a reward and
 * checks what it displays. The constructor puts the view and the parts that it refers to on one
 * stage.
 */
namespace Lexora.Kit.Tests;

public sealed class GiftRewardTests : StageTest
{
    private readonly Picture[] images = [new(), new()];
    private readonly Label amount = new();
    private readonly GiftRewardView view;

    public GiftRewardTests()
    {
        // Supplies the unit letters for durations, so 7200 s becomes "2h" and 1800 s becomes
        // "30m".
        TimeExtensions.Initialize("d", "h", "m", "s");
        var texts = new VexMultipleTextLocally();
        view = new() { images = images, amountText = texts };
        Stage.Root.Add(
            new("Reward")
            {
                view,
                texts,
                new SceneObject("Shadow") { images[0] },
                new SceneObject("Icon") { images[1] },
                new SceneObject("Amount") { amount, new LocallyTmpUiText() },
            }
        );
    }

    [Theory]
    [InlineData(RewardType.Coins, 150, "coin", "150")]
    [InlineData(RewardType.Hints, 3, "hint medal", "3")]
    [InlineData(RewardType.NoAds, 7200, "no advert medal", "2h")]
    [InlineData(RewardType.NoAds, 1800, "no advert medal", "30m")]
    public void Reward_display_shows_the_icon_and_the_amount_of_the_reward(
        RewardType type,
        int count,
        string icon,
        string text
    )
    {
        view.Initialize(new(type, count));
        // A null reward must leave the display of the previous one unchanged.
        view.Initialize(null);

        // Shadow and icon are separate pictures that have to show the same image.
        Assert.All(images, image => Assert.Equal(icon, image.Name));
        Assert.Equal(text, amount.Text);
    }

    [Fact]
    public void Unknown_reward_type_is_rejected() =>
        Assert.Equal(
            "rewardType",
            Assert.Throws<ArgumentOutOfRangeException>(() => view.Initialize(new((RewardType)9, 1))).ParamName
        );
}
