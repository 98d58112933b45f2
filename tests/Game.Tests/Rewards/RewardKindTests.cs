using System.Reflection;
using System.Text.Json.Nodes;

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
        Assert.True(kind.TableNames.Length > 0 && kind.ItemIds.Length > 0, "no table can name it");
        Assert.All(kind.TableNames, name =>
            Assert.Equal((true, type), (RewardTable.TryParse(name, out var found), found))
        );
        Assert.All(kind.ItemIds, name =>
            Assert.Equal((true, type), (RewardTable.TryMapItemId(name, out var found), found))
        );
        Assert.Equal(
            type,
            Assert.Single(Enum.GetValues<RewardType>(), other => RewardKind.Of(other).AnalyticsKey == kind.AnalyticsKey)
        );
        AssertSeen(RewardIconFactory.GetIconForReward(type));
        AssertPaid(() => RewardGranter.Grant([new(type, 60)], "test"));
    }

    [Theory]
    [MemberData(nameof(Goods))]
    public void What_is_bought_for_money_has_a_column_of_its_own_and_is_seen_and_paid(ShopRewardType type)
    {
        var columns = typeof(ShopCollectionItem).GetFields().Where(static column => column.FieldType == typeof(int));
        Assert.Contains(columns, column =>
            Enum.GetValues<ShopRewardType>().Where(kind => IsSold(kind, column)).SequenceEqual([type])
        );
        AssertSeen(RewardIconFactory.GetIconForReward(type));
        AssertPaid(() => ShopRewardKind.Of(type).Grant(7, false));

        static bool IsSold(ShopRewardType kind, FieldInfo column)
        {
            var row = new ShopCollectionItem();
            column.SetValue(row, 7);
            return ShopRewardKind.Of(kind).AmountIn(row) == 7;
        }
    }

    [Fact]
    public void One_gift_has_room_for_every_kind()
    {
        var popUp = game.Open<GiftPopup>();
        popUp.Initialize([.. Enum.GetValues<RewardType>().Select(static type => new Reward(type, 60))], null);
        var shown = popUp
            .Object.FindAll<GiftRewardView>()
            .SelectMany(static view => view.images)
            .Select(static image => image.Name);
        Assert.Equal(Enum.GetValues<RewardType>().Select(RewardIconFactory.GetIconForReward), shown);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    private static void AssertSeen(string picture) =>
        Assert.True(Pictures.Bounds(picture, new(0, 0, 100, 100)).Width > 0, $"there is no picture {picture}");

    /// <summary>Two devices that have each bought it meet, and the player has both.</summary>
    private static void AssertPaid(Action pay)
    {
        var save = PlayerSave.Instance.CloudSaveConfig!;
        var (before, none) = (save.GetJson(), PlayedGame.Belongings);
        Buy("one");
        Assert.False(JsonNode.DeepEquals(none, PlayedGame.Belongings), "it isn't paid");
        Buy("two");
        var both = PlayedGame.Belongings;

        save.ApplyJson(before);
        Buy("two");
        var elsewhere = save.GetJson();
        save.ApplyJson(before);
        Buy("one");
        PlayerSave.Instance.CloudSaveService!.OnSaveSync!(elsewhere, PlayerSave.CloudSource);
        Assert.Equal(both.ToJsonString(), PlayedGame.Belongings.ToJsonString());

        void Buy(string order) => PlayerSave.Instance.DeliverPurchase(pay, order);
    }
}
