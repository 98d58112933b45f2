/*
 * Tests the coin wallet and the granting of rewards by calling them directly, without the shop.
 * The constructor subscribes to CoinTransactionEvent and collects the events in a list, with which
 * the tests of adding and spending show that a valid change is reported once and a refused one not
 * at all.
 */
namespace Lexora.Game.Tests.Economy;

public sealed class WalletTests : IDisposable
{
    /// <summary>
    /// Initializers run from top to bottom, so the files exist before the game starts; Dispose goes
    /// the other way round.
    /// </summary>
    private readonly TestFiles files = new();
    private readonly TestGame game = new();
    private readonly List<CoinTransactionEvent> transactions = [];

    public WalletTests() => EventManager.Instance.Subscribe(new EventListener<CoinTransactionEvent>(transactions.Add));

    private static CoinWallet Wallet => EconomyManager.Instance.CoinWallet;

    /// <summary>
    /// 0 and negative amounts are refused. int.MaxValue - 47 + 100 would overflow, so the balance
    /// stops at the maximum, yet the event still reports the full 100.
    /// </summary>
    [Theory]
    [InlineData(100, 0, false, 100)]
    [InlineData(100, -5, false, 100)]
    [InlineData(100, 46, true, 146)]
    [InlineData(int.MaxValue - 47, 100, true, int.MaxValue)]
    public void Adding_coins_raises_the_balance_up_to_the_maximum(int balance, int amount, bool isValid, int result)
    {
        // Setting the balance this way sends no transaction event, so the list stays empty until
        // the wallet is used.
        SaveManager.Coins = balance;
        Assert.Equal(isValid, Wallet.AddCoins(amount));
        Assert.Equal(result, Wallet.Balance);
        Assert.Equal(isValid ? [new(amount, true)] : [], transactions);
    }

    /// <summary>
    /// The whole balance may be spent, but not one coin more. A negative amount is refused because
    /// subtracting it would add coins.
    /// </summary>
    [Theory]
    [InlineData(100, 100, true, 0)]
    [InlineData(100, 101, false, 100)]
    [InlineData(100, -1, false, 100)]
    public void Spending_more_coins_than_the_balance_fails(int balance, int amount, bool isPaid, int result)
    {
        SaveManager.Coins = balance;
        Assert.Equal(isPaid, Wallet.SpendCoins(amount));
        Assert.Equal(result, Wallet.Balance);
        Assert.Equal(isPaid ? [new(amount, false)] : [], transactions);
    }

    [Fact]
    public void Gift_grants_all_of_its_rewards()
    {
        var hints = SaveManager.Hints;
        var start = VexDateTime.UtcNow;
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
        // ToReward turns 90 minutes into seconds, while the other reward gives 1800 seconds
        // directly: 1.5 + 0.5 hours, so the second grant extends the first. The tolerance covers
        // the time that passes during the test.
        Assert.Equal(2, (SaveManager.NoAdsEndTime - start).TotalHours, 0.01);
        Assert.True(NoAdsManager.Instance.IsNoAdsPurchased);
    }

    [Theory]
    [InlineData(RewardType.Hints)]
    [InlineData(RewardType.Coins)]
    [InlineData(RewardType.NoAds)]
    public void Reward_totals_are_capped_at_the_maximum_balance(RewardType type)
    {
        // A plain sum of these two amounts would overflow.
        Reward[] rewards = [new(type, int.MaxValue), new(type, 5)];
        Assert.Equal((int.MaxValue, int.MaxValue), (rewards.Sum(type), Assert.Single(rewards.MergeByType()).amount));
        Assert.EndsWith($":{int.MaxValue}}}", BonusLevelRewards.ToAnalyticsJson(rewards));

        // Starting at 5 makes the grant itself exceed the maximum too. For NoAds both balances
        // stay at 5.
        SaveManager.Hints = 5;
        SaveManager.Coins = 5;
        RewardGranter.Grant(rewards, "test");
        Assert.Equal(
            (type == RewardType.Hints ? int.MaxValue : 5, type == RewardType.Coins ? int.MaxValue : 5),
            (SaveManager.Hints, SaveManager.Coins)
        );
    }

    [Fact]
    public void Starting_coins_are_granted_once()
    {
        // Coins are unlocked at level 5, so level 4 grants none, level 5 grants 70, and level 6
        // must not grant them again.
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
