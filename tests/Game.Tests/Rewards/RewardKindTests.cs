/*
 * Runs one case for each value of RewardType and ShopRewardType, so a value added to either enum
 * is tested without a change here. Each case checks the lookups that lead to the type, then its
 * icon through AssertSeen and its grant through AssertPaid. The latter plays two devices on one
 * save by rewinding it between purchases.
 */
using System.Reflection;
using System.Text.Json.Nodes;

namespace Lexora.Game.Tests.Rewards;

/// <summary>Tests every reward type. Fails for a new type whose description is incomplete.</summary>
public sealed class RewardKindTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new();

    public static TheoryData<RewardType> Rewards => new(Enum.GetValues<RewardType>());

    public static TheoryData<ShopRewardType> Goods => new(Enum.GetValues<ShopRewardType>());

    [Theory]
    [MemberData(nameof(Rewards))]
    public void Every_reward_type_has_an_icon_and_can_be_granted(RewardType type)
    {
        var kind = RewardKind.Of(type);
        // Must come first, since Assert.All passes on an empty list.
        Assert.True(kind.TableNames.Length > 0 && kind.ItemIds.Length > 0, "no table can name it");
        Assert.All(kind.TableNames, name =>
            Assert.Equal((true, type), (RewardTable.TryParse(name, out var found), found))
        );
        Assert.All(kind.ItemIds, name =>
            Assert.Equal((true, type), (RewardTable.TryMapItemId(name, out var found), found))
        );
        // Exactly one type may have this analytics key, and it must be this one.
        Assert.Equal(
            type,
            Assert.Single(Enum.GetValues<RewardType>(), other => RewardKind.Of(other).AnalyticsKey == kind.AnalyticsKey)
        );
        AssertSeen(RewardIconFactory.GetIconForReward(type));
        AssertPaid(() => RewardGranter.Grant([new(type, 60)], "test"));
    }

    [Theory]
    [MemberData(nameof(Goods))]
    public void Every_reward_type_of_the_shop_has_an_icon_and_can_be_granted(ShopRewardType type)
    {
        var columns = typeof(ShopCollectionItem).GetFields().Where(static column => column.FieldType == typeof(int));
        // At least one int column must be read by this type and by no other.
        Assert.Contains(columns, column =>
            Enum.GetValues<ShopRewardType>().Where(kind => IsSold(kind, column)).SequenceEqual([type])
        );
        AssertSeen(RewardIconFactory.GetIconForReward(type));
        AssertPaid(() => ShopRewardKind.Of(type).Grant(7, false));

        static bool IsSold(ShopRewardType kind, FieldInfo column)
        {
            // Only the tested column holds 7 and the other int columns stay 0, so an amount of 7
            // shows that the kind reads this column.
            var row = new ShopCollectionItem();
            column.SetValue(row, 7);
            return ShopRewardKind.Of(kind).AmountIn(row) == 7;
        }
    }

    [Fact]
    public void Gift_popup_shows_all_reward_types_at_once()
    {
        var popUp = game.Open<GiftPopup>();
        popUp.Initialize([.. Enum.GetValues<RewardType>().Select(static type => new Reward(type, 60))], null);
        var shown = popUp
            .Object.FindAll<GiftRewardView>()
            .SelectMany(static view => view.images)
            .Select(static image => image.Name);
        // Compares order as well as content: one image per type, in enum order.
        Assert.Equal(Enum.GetValues<RewardType>().Select(RewardIconFactory.GetIconForReward), shown);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    private static void AssertSeen(string picture) =>
        Assert.True(Pictures.Bounds(picture, new(0, 0, 100, 100)).Width > 0, $"there is no picture {picture}");

    /// <summary>
    /// Checks that the player receives the reward, and that purchases on two devices add up after a merge.
    /// </summary>
    private static void AssertPaid(Action pay)
    {
        // The state before any purchase is kept, as both devices start from it.
        var save = PlayerSave.Instance.CloudSaveConfig!;
        var before = save.GetJson();
        var none = TestGame.CloudProgress;
        Buy("one");
        Assert.False(JsonNode.DeepEquals(none, TestGame.CloudProgress), "The reward wasn't granted");
        Buy("two");
        var both = TestGame.CloudProgress;

        // Rewinds, buys "two" as the other device, rewinds again and buys "one" here, then syncs
        // the other save in. If a grant adds 60, the result must be 120 above the start, as when
        // both were bought on one device. A merge that kept the larger balance would give 60 and
        // fail.
        save.ApplyJson(before);
        Buy("two");
        var elsewhere = save.GetJson();
        save.ApplyJson(before);
        Buy("one");
        PlayerSave.Instance.CloudSaveService!.OnSaveSync!(elsewhere, PlayerSave.CloudSource);
        Assert.Equal(both.ToJsonString(), TestGame.CloudProgress.ToJsonString());

        // Separate order names make the two deliveries distinct purchases.
        void Buy(string order) => PlayerSave.Instance.DeliverPurchase(pay, order);
    }
}
