namespace Lexora.Game.Tests.Rewards;

/// <summary>Tries every kind of reward there is. Who adds one hears here what its description lacks.</summary>
public sealed class RewardKindTests : IDisposable
{
    private readonly OwnFiles files = new();
    private readonly PlayedGame game = new();

    public static TheoryData<RewardType> Rewards => new(Enum.GetValues<RewardType>());

    public static TheoryData<ShopRewardType> Goods => new(Enum.GetValues<ShopRewardType>());

    [Theory]
    [MemberData(nameof(Rewards))]
    public void A_reward_is_known_by_its_own_names_and_seen_and_paid(RewardType type)
    {
        var kind = RewardKind.Of(type);
        Assert.All(kind.TableNames, name => Assert.Equal((true, type), (RewardTable.TryParse(name, out var found), found)));
        Assert.All(kind.ItemIds, name => Assert.Equal((true, type), (RewardTable.TryMapItemId(name, out var found), found)));
        Assert.Equal(type, Assert.Single(Enum.GetValues<RewardType>(), other => RewardKind.Of(other).AnalyticsKey == kind.AnalyticsKey));
        AssertSeen(RewardIconFactory.GetIconForReward(type));
        AssertPaid(() => RewardGranter.Grant([new(type, 60)], "test"));
    }

    [Theory]
    [MemberData(nameof(Goods))]
    public void What_is_bought_for_money_is_seen_and_paid(ShopRewardType type)
    {
        AssertSeen(RewardIconFactory.GetIconForReward(type));
        var item = new ShopItemConfig { rewards = [new() { type = type, value = 7 }] };
        AssertPaid(() => EventManager.Instance.Notify(new ItemPurchasedEvent(item, PurchaseContext.Shop)));
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    private static void AssertSeen(string picture) => Assert.False(Pictures.Bounds(picture, new(0, 0, 100, 100)).IsEmpty, $"there is no picture {picture}");

    private static void AssertPaid(Action pay)
    {
        var before = PlayerSave.Instance.CloudSaveConfig!.GetJson();
        pay();
        Assert.NotEqual(before, PlayerSave.Instance.CloudSaveConfig.GetJson());
    }
}
