using System.Reflection;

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
    public void What_is_bought_for_money_has_a_column_of_its_own_and_is_seen_and_paid(ShopRewardType type)
    {
        var columns = typeof(ShopCollectionItem).GetFields().Where(static column => column.FieldType == typeof(int));
        Assert.Contains(columns, column => Enum.GetValues<ShopRewardType>().Where(kind => IsSold(kind, column)).SequenceEqual([type]));
        AssertSeen(RewardIconFactory.GetIconForReward(type));
        AssertPaid(() => ShopRewardKind.Of(type).Pay(7, false));

        static bool IsSold(ShopRewardType kind, FieldInfo column)
        {
            var row = new ShopCollectionItem();
            column.SetValue(row, 7);
            return ShopRewardKind.Of(kind).AmountIn(row) == 7;
        }
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    private static void AssertSeen(string picture) => Assert.True(Pictures.Bounds(picture, new(0, 0, 100, 100)).Width > 0, $"there is no picture {picture}");

    private static void AssertPaid(Action pay)
    {
        var before = PlayerSave.Instance.CloudSaveConfig!.GetJson();
        pay();
        Assert.NotEqual(before, PlayerSave.Instance.CloudSaveConfig.GetJson());
    }
}
