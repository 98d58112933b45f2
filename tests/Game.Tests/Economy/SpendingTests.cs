/*
 * Plays the game with a local store and checks what each purchase or watched ad does to coins,
 * hints, popups and prices. Most tests set SaveManager.Coins, then either open a popup and tap
 * buttons by their visible text, or call EconomyManager and ReviveController directly. Popups,
 * store and countdowns need game time, so the tests let it run with game.Wait before they read
 * results. The base class starts a game at level 5 or above for each test; a test that restarts
 * the game calls Start, which replaces the game field.
 */
namespace Lexora.Game.Tests.Economy;

/// <summary>Tests what players can buy with coins, and what they get for watching ads.</summary>
public sealed class SpendingTests : ShopTest
{
    /// <summary>
    /// Looked up anew at each access, so a test changes the settings object that the running game
    /// holds.
    /// </summary>
    private static GameplaySettings Settings => ConfigController.Instance.GetConfig<GameplaySettings>();

    [Fact]
    public void Double_click_on_the_price_buys_hints_only_once()
    {
        // 1000 coins would pay for two purchases of 400, so a second one would show up as 200
        // coins instead of being refused for lack of money.
        SaveManager.Coins = 1000;
        SaveManager.Hints = 0;
        game.Open<HintPurchasePopup>().Initialize(new());
        game.Tap("400");
        game.Tap("400");
        game.Wait(0.5);
        Assert.Equal(
            (600, 2, false),
            (SaveManager.Coins, SaveManager.Hints, PopUpsManager.IsOpen<HintPurchasePopup>())
        );
    }

    /// <summary>
    /// The free row makes sure that a failed delivery is also reported as a failure when there is
    /// nothing to refund.
    /// </summary>
    [Theory]
    [InlineData(400)]
    [InlineData(0)]
    [ExpectedErrors("no goods")]
    public void Coins_are_refunded_if_the_purchased_goods_cannot_be_delivered(int price)
    {
        SaveManager.Coins = 1000;
        // The delivery throws, and Charge has to handle that itself: it returns false, restores
        // the balance and logs exactly one error instead of passing the exception on.
        Assert.False(
            EconomyManager.Instance.Charge(price, static () => throw new InvalidOperationException("no goods"))
        );
        Assert.Equal(1000, SaveManager.Coins);
        Assert.Contains("no goods", Assert.Single(game.Errors));
    }

    [Fact]
    public void Price_of_extra_moves_increases_before_their_purchase_is_reported()
    {
        SaveManager.Coins = 1000;
        var revive = new ReviveController();
        List<string> calls = [];
        revive.OnReviveCostChanged += cost => calls.Add($"new price {cost}");
        revive.OnReviveWithCoins += () => calls.Add("bought");
        Numbers.DesignEventEnricher += (name, _) => calls.Add(name);
        revive.ReviveWithCoins((isPaid, cost) => calls.Add($"{isPaid} {cost}"));
        // The first purchase costs 500 and doubles the price. Handlers of the new price run first,
        // then those of the purchase, then the analytics event. The callback comes last and
        // receives the 500 that were charged, not the 1000 that the next purchase will cost.
        Assert.Equal(["new price 1000", "bought", "currency_used", "True 500"], calls);
    }

    [Fact]
    [ExpectedErrors("no moves")]
    public void Price_of_extra_moves_does_not_increase_if_they_could_not_be_delivered()
    {
        SaveManager.Coins = 1000;
        var revive = new ReviveController();
        // The callback is what delivers the moves. It throws only if told that the payment
        // succeeded, so a call with false would add no second error.
        revive.ReviveWithCoins(
            static (isPaid, _) =>
            {
                if (isPaid)
                {
                    throw new InvalidOperationException("no moves");
                }
            }
        );
        Assert.Equal((1000, 500), (SaveManager.Coins, revive.GetCurrentReviveCost()));
    }

    /// <summary>
    /// Goods that aren't delivered in the same write as the payment are lost if two saves are merged in between. Only
    /// <see cref="EconomyManager.Charge"/> writes both at once.
    /// </summary>
    [Fact]
    public void Only_the_EconomyManager_class_calls_the_method_that_spends_coins()
    {
        // The three assertions pin a chain: only EconomyManager calls SpendCoins, only CoinWallet
        // sets SaveManager.Coins, and only SaveManager sets PlayerSave.Coins. A new caller at any
        // link fails the test. Assignments in the tests themselves, such as SaveManager.Coins =
        // 1000, aren't counted.
        Assert.Equal(
            [typeof(EconomyManager)],
            CompiledCode.GetCallers(typeof(CoinWallet).GetMethod(nameof(CoinWallet.SpendCoins))!)
        );
        Assert.Equal(
            [typeof(CoinWallet)],
            CompiledCode.GetCallers(typeof(SaveManager).GetProperty(nameof(SaveManager.Coins))!.SetMethod!)
        );
        Assert.Equal(
            [typeof(SaveManager)],
            CompiledCode.GetCallers(typeof(PlayerSave).GetProperty(nameof(PlayerSave.Coins))!.SetMethod!)
        );
    }

    [Fact]
    public void Click_right_after_the_out_of_moves_popup_opens_does_not_buy_moves()
    {
        SaveManager.Coins = 1000;
        SaveManager.IsFirstOutOfMovesCompleted = true;
        PopUpsManager.ShowPopUp<OutOfEnergyPopup>();
        // The popup must still ignore the price after 0.6 seconds and accept it 0.3 seconds later,
        // so a change of its delay has to stay between these two moments.
        game.Wait(0.6);
        game.Tap("500");
        Assert.Equal(1000, SaveManager.Coins);
        game.Wait(0.3);
        game.Tap("500");
        game.Tap("500");
        Assert.Equal(500, SaveManager.Coins);
    }

    [Fact]
    public void Hint_purchase_without_enough_coins_opens_the_shop_and_then_the_hint_offer_again()
    {
        // One coin less than the price of 400.
        SaveManager.Coins = 399;
        game.Open<HintPurchasePopup>().Initialize(new());
        game.Tap("400");
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<ShopCoinPopup>(out var shop));
        // Closing the shop without buying anything must bring the hint offer back, with the
        // balance untouched.
        shop.Close();
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<HintPurchasePopup>());
        Assert.Equal(399, SaveManager.Coins);
    }

    [Fact]
    public void Hint_popup_shows_the_number_of_hints_above_the_price_or_the_ad_that_they_cost()
    {
        game.EnableAds();
        game.Open<HintPurchasePopup>().Initialize(new());
        game.Wait(0.5);
        // The ad gives one hint and 400 coins give two, so "+1" belongs on the left above "Watch",
        // and "+2" on the right above "400".
        Assert.Equal((true, false), (IsOnTheLeft("+1"), IsOnTheLeft("+2")));
        Assert.Equal((true, false), (IsOnTheLeft("Watch"), IsOnTheLeft("400")));

        bool IsOnTheLeft(string text) => game.Screen.PositionOf(text).X < Stage.CanvasWidth / 2;
    }

    /// <summary>
    /// Two ads are available at first. A watched ad uses up one of them and grants a hint, while an
    /// aborted ad does neither.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 1)]
    [InlineData(false, 0, 2)]
    public void Hint_is_granted_only_for_an_ad_watched_to_its_end(bool isWatched, int hints, int left)
    {
        game.EnableAds();
        SaveManager.Hints = 0;
        game.Open<HintPurchasePopup>().Initialize(new());
        game.Wait(0.1);
        game.Tap("Watch");
        game.WatchAd(isWatched);
        Assert.Equal((hints, left), (SaveManager.Hints, SaveManager.HintAdsAvailable));
    }

    /// <summary>
    /// The cost is the price times the stored multiplier, for example 300 * 4 = 1200, and the
    /// multiplier then doubles to 8 unless doubling is off. Both are capped: int.MaxValue * 2 costs
    /// int.MaxValue, and doubling 1 &lt;&lt; 30 would give one more than int.MaxValue, so that is
    /// where it stops.
    /// </summary>
    [Theory]
    [InlineData(300, true, 1, 300, 2)]
    [InlineData(300, true, 4, 1200, 8)]
    [InlineData(300, false, 1, 300, 1)]
    [InlineData(int.MaxValue, true, 2, int.MaxValue, 4)]
    [InlineData(1, true, 1 << 30, 1 << 30, int.MaxValue)]
    public void Price_of_extra_moves_doubles_within_an_attempt_up_to_the_maximum(
        int price,
        bool isDoubled,
        int times,
        int cost,
        int next
    )
    {
        ConfigController.Instance.GetConfig<EnergySystemSettings>().coinPrice = price;
        EconomyManager.Instance.Config.doubleRevivePrice = isDoubled;
        var board = SaveManager.Instance.GetBoardState(GameType.MainGame);
        // The multiplier is kept in the saved board state of the game mode, which is why a newly
        // created ReviveController takes it into account.
        board.addedMoves.energyReviveCostMultiplierInLevelAttempt = times;
        // The highest possible balance can pay even the capped cost, which leaves 0.
        SaveManager.Coins = int.MaxValue;
        var paid = 0;
        new ReviveController().ReviveWithCoins((_, charged) => paid = charged);
        Assert.Equal(
            (cost, int.MaxValue - cost, next),
            (paid, SaveManager.Coins, board.addedMoves.energyReviveCostMultiplierInLevelAttempt)
        );
    }

    [Fact]
    public void Price_of_extra_moves_resets_on_level_restart_but_not_on_game_restart()
    {
        SaveManager.Coins = 1000;
        SaveManager.IsFirstOutOfMovesCompleted = true;
        game.Open<OutOfEnergyPopup>();
        game.Tap("500");
        game.Wait(1);
        files.Kill(game);
        // The new game has only the saved files to go by, so a price of 1000 proves that the
        // doubling was saved.
        Start();
        Assert.Equal(1000, new ReviveController().GetCurrentReviveCost());

        // Restarting the level begins a new attempt, which brings the price back to 500.
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        game.Wait(1);
        Assert.Equal(500, new ReviveController().GetCurrentReviveCost());
    }

    [Fact]
    public void Each_game_mode_has_its_own_price_of_extra_moves()
    {
        SaveManager.Coins = 10_000;
        SaveManager.IsFirstOutOfMovesCompleted = true;
        Buy("500");
        Buy("1000");

        game.GoTo(ScreenType.MainMenu);
        var today = VexDateTime.LocalNow;
        DailyChallengeManager.Instance.TestPlayLevel(1, today.Day, today.Month, today.Year);
        game.GoToBoard();
        Assert.Equal(GameType.DailyChallenge, GameManager.Instance.CurrentGameType);
        // The daily challenge starts at 500 again, although the main game has already reached
        // 2000.
        Buy("500");
        Buy("1000");

        // Completing a level of another mode must not reset the main game's price, which is still
        // 2000 after its two purchases.
        SaveManager.Instance.LevelCompleted(new(GameType.SeasonEvent));
        game.GoTo(ScreenType.MainMenu);
        game.GoToBoard();
        Assert.Equal(GameType.MainGame, GameManager.Instance.CurrentGameType);
        Buy("2000");
        // The main game took 500 + 1000 + 2000 and the daily challenge 500 + 1000, which leaves
        // 5000 of the 10,000 coins.
        Assert.Equal(5_000, SaveManager.Coins);

        void Buy(string price)
        {
            game.Open<OutOfEnergyPopup>();
            game.Tap(price);
            game.Wait(1);
        }
    }

    [Fact]
    public void Each_game_mode_counts_its_own_ads_for_extra_moves()
    {
        ConfigController.Instance.GetConfig<EnergySystemSettings>().extraEnergyIncrease = 1;
        // The moves offered depend on the number of ads already watched: 20 for the first ad, 30
        // for the second, 40 for the third.
        ConfigController.Instance.GetConfig<GeneralSettings>().extraEnergy = [20, 30, 40];
        EnergyManager.Instance.CurrentEnergy = 0;
        AdPlacementReward.ForPlacement(AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT)!.Pay(new() { amount = 20 });
        Assert.Equal(30, EnergyManager.Instance.ExtraMoves);

        // A completed level of the season event must not reset the number of ads watched in the main game's level,
        // although both modes share their other level statistics.
        SaveManager.Instance.LevelCompleted(new(GameType.SeasonEvent));
        Assert.Equal(30, EnergyManager.Instance.ExtraMoves);
        GameManager.Instance.CurrentGameType = GameType.SeasonEvent;
        // No ad was watched in the season event, so its offer is still the first one.
        Assert.Equal(20, EnergyManager.Instance.ExtraMoves);
    }

    [Fact]
    public void Displayed_coin_balance_rises_only_after_the_coin_animation()
    {
        SaveManager.Coins = 1000;
        ShopRouter.OpenShop();
        game.Wait(0.5);
        EconomyManager.Instance.CoinWallet.SpendCoins(400);
        Assert.Contains("600", game.Texts);
        var isAnimating = true;
        // The reward is held back as long as the delegate returns true. It reads the local
        // variable, so setting that to false below ends the animation.
        UnseenRewards.Instance.HoldBack([new(RewardType.Coins, 46)], () => isAnimating);
        EconomyManager.Instance.CoinWallet.AddCoins(46);
        game.Wait(1);
        // The wallet already contains 646 coins here, but the shop must go on showing 600.
        Assert.Contains("600", game.Texts);
        isAnimating = false;
        game.Wait(1);
        Assert.Contains("646", game.Texts);
    }

    [Fact]
    public void Free_coins_are_available_every_five_hours()
    {
        game.EnableAds();
        ShopRouter.OpenShop();
        game.Wait(0.5);
        game.Tap("Free");
        game.WatchAd();
        Assert.Equal(50, SaveManager.Coins);
        Assert.Contains(game.Texts, static text => text.StartsWith("04:59:"));
        // Moving the claim time back stands for waiting. After 4 hours just under one hour is
        // left, and the countdown drops its hours; the fifth hour makes the coins available again.
        // Only the start of the text is compared because the seconds depend on the time the test
        // takes.
        SaveManager.CoinEconomy_FreeCoinsLastClaimTime -= TimeSpan.FromHours(4);
        game.Wait(1);
        Assert.Contains(game.Texts, static text => text.StartsWith("59:"));
        SaveManager.CoinEconomy_FreeCoinsLastClaimTime -= TimeSpan.FromHours(1);
        game.Wait(61);
        Assert.Contains("Free", game.Texts);
    }

    [Fact]
    public void Free_coins_button_explains_that_no_ad_is_available()
    {
        // EnableAds isn't called here, so the tap finds no ad and must show a message instead.
        ShopRouter.OpenShop();
        game.Wait(0.5);
        game.Tap("Free");
        game.Wait(0.5);
        Assert.Contains(Locally.GetLocal(LocallyKeys.CHECK_CONNECTION)!, game.Texts);
    }

    [Fact]
    public void Shop_sells_hints_if_coins_are_disabled()
    {
        // With 0 the shop opens as ShopPopup, which sells hints for money, instead of
        // ShopCoinPopup.
        Settings.coinEconomy = 0;
        ShopRouter.OpenShop();
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<ShopPopup>());
        game.Tap("$1.99");
        game.Wait(0.7);
        // Read just before the payment, so the difference of 10 comes from this purchase alone.
        var hints = SaveManager.Hints;
        game.Tap("Buy for $1.99");
        game.Wait(0.5);
        Assert.Equal(hints + 10, SaveManager.Hints);
    }
}
