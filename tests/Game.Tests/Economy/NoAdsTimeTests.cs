namespace Lexora.Game.Tests.Economy;

/// <summary>What is bought or won comes on top of what is left, whatever the clock shows.</summary>
public sealed class NoAdsTimeTests : IDisposable
{
    private const double Day = 24;

    private readonly OwnFiles files = new();
    private PlayedGame game = new();

    /// <param name="bought">Hours that the player has when the clock is turned.</param>
    /// <param name="turn">Hours by which it is turned.</param>
    /// <param name="kept">Hours that are left then.</param>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(30 * Day, 0, 30 * Day)]
    [InlineData(30 * Day, -3, 30 * Day)]
    [InlineData(30 * Day, -400 * Day, 30 * Day)]
    [InlineData(30 * Day, 5 * Day, 25 * Day)]
    [InlineData(30 * Day, 31 * Day, 0)]
    public void Nothing_that_is_left_is_lost(double bought, double turn, double kept)
    {
        var time = NoAdsManager.Instance;
        time.GainNoAdsTime((int)(bought * 3600), "");
        TimerService.Instance.Move(TimeSpan.FromHours(turn));
        Assert.Equal(kept, time.TimeLeft.TotalHours, 0.01);
        Assert.Equal(kept > 0, time.IsNoAdsPurchased);

        time.GainNoAdsTime(1800, "");
        Assert.Equal(kept + 0.5, time.TimeLeft.TotalHours, 0.01);
        EventManager.Instance.Notify(
            new ItemPurchasedEvent(PurchasableItemResolver.Resolve("holiday_offer")!, PurchaseContext.HolidayOffer)
        );
        Assert.Equal(kept + 0.5 + (7 * Day), time.TimeLeft.TotalHours, 0.01);
        Assert.Equal(NoAdsType.Purchased, time.LastNoAdsType);

        // Nor does it become more while the clock comes back to where it was.
        game.Wait(3600);
        Assert.Equal(kept - 0.5 + (7 * Day), time.TimeLeft.TotalHours, 0.01);
    }

    /// <param name="turn">Hours by which the clock is wrong for a while, in which the player wins something twice and buys a pass.</param>
    [Theory]
    [InlineData(-3)]
    [InlineData(-4000)]
    [InlineData(5 * Day)]
    [InlineData(4000)]
    public void A_clock_that_was_wrong_for_a_while_takes_nothing(double turn)
    {
        var time = NoAdsManager.Instance;
        time.GainNoAdsTime((int)(30 * Day * 3600), "");
        game.Wait(60);
        TimerService.Instance.Move(TimeSpan.FromHours(turn));
        game.Wait(1);
        time.GainNoAdsTime(60, "");
        game.Wait(120);
        time.GainNoAdsTime(60, "");
        EventManager.Instance.Notify(
            new ItemPurchasedEvent(PurchasableItemResolver.Resolve("holiday_offer")!, PurchaseContext.HolidayOffer)
        );
        game.Wait(60);
        TimerService.Instance.Move(TimeSpan.FromHours(-turn));
        game.Wait(1);
        Assert.Equal(37 * Day, time.TimeLeft.TotalHours, 0.1);
        TimerService.Instance.Move(TimeSpan.FromDays(38));
        Assert.False(time.IsNoAdsPurchased);
    }

    /// <param name="wrong">Days by which the clock is wrong while the player buys a week.</param>
    /// <param name="passed">Hours that pass then, before the clock is right.</param>
    [Theory]
    [InlineData(-60, 0)]
    [InlineData(-60, 2)]
    [InlineData(60, 2)]
    [InlineData(-1, 0)]
    public void Days_that_are_bought_by_a_wrong_clock_count_in_full(int wrong, int passed)
    {
        TimerService.Instance.Move(TimeSpan.FromDays(wrong));
        EventManager.Instance.Notify(
            new ItemPurchasedEvent(PurchasableItemResolver.Resolve("holiday_offer")!, PurchaseContext.HolidayOffer)
        );
        game.Wait(60 + (passed * 3600));
        TimerService.Instance.Move(TimeSpan.FromDays(-wrong));
        Assert.Equal((7 * Day) - passed, NoAdsManager.Instance.TimeLeft.TotalHours, 0.1);

        // Nor do they begin anew when the time comes at which they were bought.
        TimerService.Instance.Move(TimeSpan.FromDays(30));
        Assert.False(NoAdsManager.Instance.IsNoAdsPurchased);
        TimerService.Instance.Move(TimeSpan.FromDays(31));
        Assert.False(NoAdsManager.Instance.IsNoAdsPurchased);
    }

    [Fact]
    public void Ad_free_time_can_be_set_to_any_period()
    {
        var now = VexDateTime.UtcNow;
        NoAdsManager.Instance.GainPurchasedDays(30);
        SaveManager.NoAdsEndTime = now.AddDays(3);
        game.Wait(120);
        Assert.Equal(3, (SaveManager.NoAdsEndTime - now).TotalDays, 0.01);

        SaveManager.NoAdsPurchasedTime = now.AddDays(-30);
        SaveManager.NoAdsEndTime = now.AddDays(-1);
        game.Wait(120);
        files.Kill(game);
        game = new();
        game.Wait(120);
        Assert.Equal(-1, (SaveManager.NoAdsEndTime - now).TotalDays, 0.01);
        Assert.False(NoAdsManager.Instance.IsNoAdsPurchased);

        NoAdsManager.Instance.GainPurchasedDays(7);
        Assert.Equal(7, NoAdsManager.Instance.TimeLeft.TotalDays, 0.01);
    }

    [Theory]
    [InlineData(30, 2, 32)]
    [InlineData(30, 0, 30)]
    [InlineData(30, -1, 30)]
    [InlineData(30, int.MaxValue, int.MaxValue)]
    [InlineData(int.MaxValue, 2, int.MaxValue)]
    public void Bonus_offer_adds_its_days_without_overflow_and_is_closed_if_it_has_none(int days, int bonus, int total)
    {
        var offers = ConfigController.Instance.GetConfig<OffersCollection>();
        offers.noAdsOffer = new() { NoAdsBonusDays = bonus, NoAdsOfferDuration = 24 * 60 * 60 };
        SaveManager.NoAdsPurchasedTime = VexDateTime.UtcNow.AddDays(-30);
        SaveManager.NoAdsEndTime = VexDateTime.UtcNow.AddHours(-1);
        SaveManager.LastNoAdsType = NoAdsType.Purchased;
        Assert.Equal(bonus > 0, offers.IsNoAdsOfferOpen);

        var pass = new ShopItemConfig { rewards = [new() { type = ShopRewardType.NoAds, value = days }] };
        Assert.Equal(total, offers.WithCurrentOffer(pass).GetAmount(ShopRewardType.NoAds));
    }

    [Fact]
    public void Who_is_sold_more_days_than_a_date_can_tell_is_free_of_adverts()
    {
        var pass = new ShopItemConfig { rewards = [new() { type = ShopRewardType.NoAds, value = int.MaxValue }] };
        EventManager.Instance.Notify(new ItemPurchasedEvent(pass, PurchaseContext.HolidayOffer));
        game.Wait(1);
        Assert.True(NoAdsManager.Instance.TimeLeft.TotalDays > 30_000);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(-3)]
    [InlineData(-4000)]
    public void No_wait_becomes_longer_when_the_clock_goes_back(double turn)
    {
        SaveManager.CurrentLevel = 5;
        FreeCoinsController.Instance.OnAdWatchedSuccess(50);
        TimerService.Instance.Move(TimeSpan.FromHours(turn));
        Assert.Equal(5, FreeCoinsController.Instance.GetTimeUntilNextClaim().TotalHours, 0.01);
        game.Wait(5.1 * 3600);
        Assert.True(FreeCoinsController.Instance.CanClaimFreeCoins());
    }

    [Theory]
    [InlineData(-0.5)]
    [InlineData(-4000)]
    public void Nor_does_one_that_follows_the_machines_clock(double turn)
    {
        var (ads, gifts) = (new HintAds(), WelcomeBackManager.Instance);
        ads.Refill();
        while (ads.Left > 0)
        {
            ads.Use();
        }

        game.Open(5);
        gifts.RunDebugTestLongInactivity();
        Assert.True(gifts.TryCollectCurrentReward("test"));
        var day = gifts.GetTimeUntilNextReward();
        Clock.CalendarOffset = TimeSpan.FromHours(turn);
        ads.Refill();
        game.Wait(21);
        Assert.InRange(gifts.GetTimeUntilNextReward(), day / 2, day);

        Clock.CalendarOffset += day;
        ads.Refill();
        game.Wait(21);
        Assert.Equal(ads.MaxAds, ads.Left);
        Assert.True(gifts.CanCollectNow());
    }

    [Fact]
    public void Less_than_no_adverts_are_none()
    {
        ConfigController.Instance.GetConfig<EconomyConfig>().hintMaxRewarded = -7;
        new HintAds().Refill();
        Assert.Equal(0, SaveManager.HintAdsAvailable);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
