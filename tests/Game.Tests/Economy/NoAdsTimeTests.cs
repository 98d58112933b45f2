/*
 * Checks that ad-free time, the free-coin cooldown, hint ads and welcome-back gifts stay correct
 * when the clock jumps. A test usually grants something through a manager or an
 * ItemPurchasedEvent, shifts the time with TimerService.Move or Clock.CalendarOffset, lets the
 * game run with Wait, and compares what is left within a small tolerance. The managers and
 * SaveManager are shared static state, so each case starts its own TestGame over its own
 * TestFiles. The remaining tests set end dates, bonus days and limits directly to check boundaries
 * and overflow.
 */
namespace Lexora.Game.Tests.Economy;

/// <summary>Tests ad-free time and cooldowns when the clock is changed.</summary>
public sealed class NoAdsTimeTests : IDisposable
{
    /// <summary>
    /// The inline values are in hours, so 30 * Day means 720 hours.
    /// </summary>
    private const double Day = 24;

    /// <summary>
    /// Field initializers run in textual order, so the files are set up before the game starts.
    /// Dispose goes the opposite way.
    /// </summary>
    private readonly TestFiles files = new();
    private TestGame game = new();

    /// <param name="granted">Hours that the player has before the clock changes.</param>
    /// <param name="change">Hours by which the clock changes.</param>
    /// <param name="left">Hours that are left afterwards.</param>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(30 * Day, 0, 30 * Day)]
    [InlineData(30 * Day, -3, 30 * Day)]
    [InlineData(30 * Day, -400 * Day, 30 * Day)]
    [InlineData(30 * Day, 5 * Day, 25 * Day)]
    [InlineData(30 * Day, 31 * Day, 0)]
    public void New_ad_free_time_is_added_to_the_remaining_time_after_a_clock_change(
        double granted,
        double change,
        double left
    )
    {
        var noAds = NoAdsManager.Instance;
        // The method takes seconds: 30 days are 720 * 3600 = 2,592,000, which fits an int.
        noAds.GainNoAdsTime((int)(granted * 3600), "");
        TimerService.Instance.Move(TimeSpan.FromHours(change));
        // Setting the clock back costs nothing, while moving it forward uses up time: 720 - 120 =
        // 600 hours. A jump of 31 days gives 0, not -24.
        Assert.Equal(left, noAds.TimeLeft.TotalHours, 0.01);
        Assert.Equal(left > 0, noAds.IsNoAdsPurchased);

        // Half an hour goes on top of what is left, for example 600 + 0.5. If the time had already
        // run out, it counts from the present.
        noAds.GainNoAdsTime(1800, "");
        Assert.Equal(left + 0.5, noAds.TimeLeft.TotalHours, 0.01);
        EventManager.Instance.Notify(
            new ItemPurchasedEvent(PurchasableItemResolver.Resolve("holiday_offer")!, PurchaseContext.HolidayOffer)
        );
        Assert.Equal(left + 0.5 + (7 * Day), noAds.TimeLeft.TotalHours, 0.01);
        Assert.Equal(NoAdsType.Purchased, noAds.LastNoAdsType);

        // The ad-free time must still run out after the clock was set back.
        game.Wait(3600);
        // One hour has passed since the last check, so + 0.5 becomes - 0.5.
        Assert.Equal(left - 0.5 + (7 * Day), noAds.TimeLeft.TotalHours, 0.01);
    }

    /// <param name="error">
    /// Hours by which the clock is wrong while the player receives two gifts and buys a week.
    /// </param>
    [Theory]
    [InlineData(-3)]
    [InlineData(-4000)]
    [InlineData(5 * Day)]
    [InlineData(4000)]
    public void Correcting_a_wrong_clock_keeps_all_ad_free_time(double error)
    {
        var noAds = NoAdsManager.Instance;
        noAds.GainNoAdsTime((int)(30 * Day * 3600), "");
        game.Wait(60);
        // An error of 4000 hours is longer than the 30 days granted, so the time lapses under the
        // wrong clock and has to come back with the correction.
        TimerService.Instance.Move(TimeSpan.FromHours(error));
        game.Wait(1);
        noAds.GainNoAdsTime(60, "");
        game.Wait(120);
        noAds.GainNoAdsTime(60, "");
        EventManager.Instance.Notify(
            new ItemPurchasedEvent(PurchasableItemResolver.Resolve("holiday_offer")!, PurchaseContext.HolidayOffer)
        );
        game.Wait(60);
        TimerService.Instance.Move(TimeSpan.FromHours(-error));
        game.Wait(1);
        // 30 + 7 days. The waits take 242 seconds and the two gifts return 120, so the difference
        // of about 0.03 hours stays within the tolerance.
        Assert.Equal(37 * Day, noAds.TimeLeft.TotalHours, 0.1);
        // One day more than the 37 expected, so time counted twice would show up here.
        TimerService.Instance.Move(TimeSpan.FromDays(38));
        Assert.False(noAds.IsNoAdsPurchased);
    }

    /// <param name="error">Days by which the clock is wrong while the player buys a week.</param>
    /// <param name="passed">Hours until the clock is corrected.</param>
    [Theory]
    [InlineData(-60, 0)]
    [InlineData(-60, 2)]
    [InlineData(60, 2)]
    [InlineData(-1, 0)]
    public void Ad_free_days_bought_with_a_wrong_clock_last_their_full_time(int error, int passed)
    {
        TimerService.Instance.Move(TimeSpan.FromDays(error));
        EventManager.Instance.Notify(
            new ItemPurchasedEvent(PurchasableItemResolver.Resolve("holiday_offer")!, PurchaseContext.HolidayOffer)
        );
        // The extra minute lets the game run under the wrong clock even if passed is 0. It is
        // about 0.02 hours, within the tolerance of 0.1.
        game.Wait(60 + (passed * 3600));
        TimerService.Instance.Move(TimeSpan.FromDays(-error));
        Assert.Equal((7 * Day) - passed, NoAdsManager.Instance.TimeLeft.TotalHours, 0.1);

        // The purchased days must not start again when the clock reaches the time at which they were bought.
        TimerService.Instance.Move(TimeSpan.FromDays(30));
        Assert.False(NoAdsManager.Instance.IsNoAdsPurchased);
        // Together 61 days after the correction. With an error of 60, this is one day after the
        // purchase date and inside the week that would follow it.
        TimerService.Instance.Move(TimeSpan.FromDays(31));
        Assert.False(NoAdsManager.Instance.IsNoAdsPurchased);
    }

    [Fact]
    public void Ad_free_time_can_be_set_to_any_end_date()
    {
        var now = VexDateTime.UtcNow;
        NoAdsManager.Instance.GainPurchasedDays(30);
        // Overwrites the 30 days just granted. The game must keep the date written here instead of
        // restoring its own, even after running for two minutes.
        SaveManager.NoAdsEndTime = now.AddDays(3);
        game.Wait(120);
        Assert.Equal(3, (SaveManager.NoAdsEndTime - now).TotalDays, 0.01);

        SaveManager.NoAdsPurchasedTime = now.AddDays(-30);
        SaveManager.NoAdsEndTime = now.AddDays(-1);
        game.Wait(120);
        // A restart shows that an end date in the past also survives loading.
        files.Kill(game);
        game = new();
        game.Wait(120);
        Assert.Equal(-1, (SaveManager.NoAdsEndTime - now).TotalDays, 0.01);
        Assert.False(NoAdsManager.Instance.IsNoAdsPurchased);

        NoAdsManager.Instance.GainPurchasedDays(7);
        // New days count from now and not from the expired end date, which would leave 6.
        Assert.Equal(7, NoAdsManager.Instance.TimeLeft.TotalDays, 0.01);
    }

    [Theory]
    [InlineData(30, 2, 32)]
    [InlineData(30, 0, 30)]
    [InlineData(30, -1, 30)]
    [InlineData(30, int.MaxValue, int.MaxValue)]
    [InlineData(int.MaxValue, 2, int.MaxValue)]
    public void Ad_free_offer_adds_its_bonus_days_to_the_purchased_days(int days, int bonus, int total)
    {
        var offers = ConfigController.Instance.GetConfig<OffersCollection>();
        offers.noAdsOffer = new() { NoAdsBonusDays = bonus, NoAdsOfferDuration = 24 * 60 * 60 };
        // Ad-free time that was purchased and ended an hour ago lies within the offer's 86,400
        // seconds, so the bonus alone decides whether the offer is open.
        SaveManager.NoAdsPurchasedTime = VexDateTime.UtcNow.AddDays(-30);
        SaveManager.NoAdsEndTime = VexDateTime.UtcNow.AddHours(-1);
        SaveManager.LastNoAdsType = NoAdsType.Purchased;
        Assert.Equal(bonus > 0, offers.IsNoAdsOfferOpen);

        var pass = new ShopItemConfig { rewards = [new() { type = ShopRewardType.NoAds, value = days }] };
        // The sum is capped: 30 + int.MaxValue would wrap to a negative number in plain int
        // arithmetic.
        Assert.Equal(total, offers.WithCurrentOffer(pass).GetAmount(ShopRewardType.NoAds));
    }

    [Fact]
    public void Extremely_long_ad_free_purchase_does_not_overflow_the_end_date()
    {
        // This many days is millions of years, far beyond the year 9999 where DateTime ends.
        var pass = new ShopItemConfig { rewards = [new() { type = ShopRewardType.NoAds, value = int.MaxValue }] };
        EventManager.Instance.Notify(new ItemPurchasedEvent(pass, PurchaseContext.HolidayOffer));
        game.Wait(1);
        Assert.True(NoAdsManager.Instance.TimeLeft.TotalDays > 30_000);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(-3)]
    [InlineData(-4000)]
    public void Cooldown_of_free_coins_does_not_grow_when_the_clock_is_set_back(double change)
    {
        SaveManager.CurrentLevel = 5;
        FreeCoinsController.Instance.OnAdWatchedSuccess(50);
        TimerService.Instance.Move(TimeSpan.FromHours(change));
        // The cooldown is five hours. If it were measured against the old clock, setting it back
        // by 3 hours would make it 8.
        Assert.Equal(5, FreeCoinsController.Instance.GetTimeUntilNextClaim().TotalHours, 0.01);
        game.Wait(5.1 * 3600);
        Assert.True(FreeCoinsController.Instance.CanClaimFreeCoins());
    }

    [Theory]
    [InlineData(-0.5)]
    [InlineData(-4000)]
    public void Hint_ads_and_welcome_back_gifts_are_not_delayed_when_the_system_clock_is_set_back(double change)
    {
        var ads = new HintAds();
        var gifts = WelcomeBackManager.Instance;
        ads.Refill();
        // Uses up the refilled ads, so that a later refill has something to restore.
        while (ads.Left > 0)
        {
            ads.Use();
        }

        game.Open(5);
        gifts.RunDebugTestLongInactivity();
        Assert.True(gifts.TryCollectCurrentReward("test"));
        var day = gifts.GetTimeUntilNextReward();
        Clock.CalendarOffset = TimeSpan.FromHours(change);
        ads.Refill();
        game.Wait(21);
        // The upper bound is the point of the test: setting the clock back must not make the wait
        // longer than it was.
        Assert.InRange(gifts.GetTimeUntilNextReward(), day / 2, day);

        // Adds to the offset that is already set back, so the calendar may still be before the
        // start of the test. One full waiting period must be enough all the same.
        Clock.CalendarOffset += day;
        ads.Refill();
        game.Wait(21);
        Assert.Equal(ads.MaxAds, ads.Left);
        Assert.True(gifts.CanCollectNow());
    }

    [Fact]
    public void Negative_maximum_of_ads_for_hints_in_the_settings_counts_as_zero()
    {
        ConfigController.Instance.GetConfig<EconomyConfig>().hintMaxRewarded = -7;
        new HintAds().Refill();
        // Refill stores the number of available ads, and must store 0 rather than -7.
        Assert.Equal(0, SaveManager.HintAdsAvailable);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
