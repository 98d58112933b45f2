namespace Lexora.Game.Tests.Economy;

public sealed class WalletTests : IDisposable
{
    private readonly OwnFiles files = new();
    private readonly PlayedGame game = new();
    private readonly List<CoinTransactionEvent> told = [];

    public WalletTests() => EventManager.Instance.Subscribe(new Ear<CoinTransactionEvent>(told.Add));

    private static CoinWallet Wallet => EconomyManager.Instance.CoinWallet;

    [Theory]
    [InlineData(100, 0, false, 100)]
    [InlineData(100, -5, false, 100)]
    [InlineData(100, 46, true, 146)]
    [InlineData(int.MaxValue - 47, 100, true, int.MaxValue)]
    public void Coins_come(int balance, int amount, bool isTaken, int result)
    {
        SaveManager.Coins = balance;
        Assert.Equal(isTaken, Wallet.AddCoins(amount));
        Assert.Equal(result, Wallet.Balance);
        Assert.Equal(isTaken ? [new(amount, true)] : [], told);
    }

    [Theory]
    [InlineData(100, 100, true, 0)]
    [InlineData(100, 101, false, 100)]
    [InlineData(100, -1, false, 100)]
    public void Coins_go(int balance, int amount, bool isPaid, int result)
    {
        SaveManager.Coins = balance;
        Assert.Equal(isPaid, Wallet.SpendCoins(amount));
        Assert.Equal(result, Wallet.Balance);
        Assert.Equal(isPaid ? [new(amount, false)] : [], told);
    }

    [Fact]
    public void A_gift_pays_all_that_is_in_it()
    {
        var (hints, start) = (SaveManager.Hints, VexDateTime.UtcNow);
        RewardGranter.Grant(
            [new(RewardType.Hints, 2), new(RewardType.Coins, 30), new(RewardType.Hints, 0)],
            "progress_bar"
        );
        RewardGranter.Grant([RewardTable.ToReward(RewardType.NoAds, 90)], "level_milestone");
        RewardGranter.Grant([new(RewardType.NoAds, 1800)], "level_milestone");
        Assert.Equal(
            (hints + 2, 30, NoAdsType.Free),
            (SaveManager.Hints, SaveManager.Coins, SaveManager.LastNoAdsType)
        );
        Assert.Equal(2, (SaveManager.NoAdsEndTime - start).TotalHours, 0.01);
        Assert.True(NoAdsManager.Instance.IsNoAdsPurchased);
    }

    [Theory]
    [InlineData(RewardType.Hints)]
    [InlineData(RewardType.Coins)]
    [InlineData(RewardType.NoAds)]
    public void No_sum_of_rewards_is_larger_than_what_the_player_can_have(RewardType type)
    {
        Reward[] rewards = [new(type, int.MaxValue), new(type, 5)];
        Assert.Equal((int.MaxValue, int.MaxValue), (rewards.Sum(type), Assert.Single(rewards.MergeByType()).amount));
        Assert.EndsWith($":{int.MaxValue}}}", BonusLevelRewards.ToAnalyticsJson(rewards));

        SaveManager.Hints = SaveManager.Coins = 5;
        RewardGranter.Grant(rewards, "test");
        Assert.Equal(
            (type == RewardType.Hints ? int.MaxValue : 5, type == RewardType.Coins ? int.MaxValue : 5),
            (SaveManager.Hints, SaveManager.Coins)
        );
    }

    [Fact]
    public void The_first_coins_are_given_once()
    {
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = 5;
        EconomyManager.Instance.Config.startingCoins = 70;
        game.Open(4);
        Assert.Equal(0, SaveManager.Coins);
        game.Open(5);
        game.Open(6);
        Assert.Equal(70, SaveManager.Coins);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
