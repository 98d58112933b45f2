/*
 * Drives purchases against LocalStore and checks that every paid order is delivered exactly once.
 * Most tests call Order with the label of the price and of the button to press in the payment
 * dialog, let the game run, and then read coins, PurchaseCount, texts and open popups. Others
 * replace the game with files.Kill or Dispose followed by Start, so that an order has to survive a
 * restart. Disk failures, late payments, a wrong clock and products missing from the shop are
 * provoked between these steps. SaveManager, PlayerSave and the files in the data folder hold the
 * state that is compared.
 */
using Lexora.LocalBackend;

namespace Lexora.Game.Tests.Economy;

/// <summary>Tests purchases with real money, from the price button to the delivery.</summary>
public sealed class PurchaseTests : ShopTest
{
    /// <summary>
    /// Looks the settings up on each access, so a change goes to the configuration that is in use
    /// at that moment.
    /// </summary>
    private static AdGraceSettings Grace => ConfigController.Instance.GetConfig<AdGraceSettings>();

    [Fact]
    public void Purchase_is_delivered_and_reported_exactly_once()
    {
        Order("$1.99", "Buy for $1.99");
        Assert.Contains("Thank you!", game.Texts);
        // The revenue is kept in the smallest unit of the currency, so $1.99 is recorded as 199.
        Assert.Equal(
            (1200, 1, 199L, "USD"),
            (
                SaveManager.Coins,
                SaveManager.PurchaseCount,
                SaveManager.RevenueTotal,
                SaveManager.LastPurchasedCurrencyCode
            )
        );
        game.Wait(3);
        Assert.Contains("1,200", game.Texts);
        Assert.False(PopUpsManager.IsOpen<LoadingPopup>() || IAPService.IsPurchaseInProgress);

        files.Kill(game);
        Start();
        game.Wait(2);
        // The restart must not deliver again, which would give 2400 coins and two purchases.
        Assert.Equal((1200, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        Assert.Empty(game.Errors);

        // Closing the game completes the analytics file. Assert.Single then fails if the purchase
        // is missing or was reported twice.
        game.Dispose();
        Assert.Single(File.ReadLines(Path.Combine(Files.DataFolder, "analytics.jsonl")), static line =>
            line.Contains("\"service\":\"AppsFlyer\",\"call\":\"purchase\"")
        );
    }

    [Fact]
    public void Purchased_coins_are_added_to_the_displayed_balance_when_the_flying_coins_reach_it()
    {
        Order("$1.99", "Buy for $1.99");
        var hasArrived = false;
        var stage = game.Screen.Stage;
        // Subscribing after the order works because the coins are still in flight at this point.
        stage.FindAll<PurchaseSuccessPopup>().Single().Object.Find<CoinFlight>()!.Get<Particles>()!.Arrived += _ =>
            hasArrived = true;
        var balance = stage.FindAll<CoinWalletUI>().Last().Object.Find("Balance")!.Get<Label>()!;
        Assert.Equal("0", balance.Text);
        game.WaitFor(() => balance.Text != "0", "the balance");
        // The label may change only once a coin has arrived, so the flag must already be set when
        // the new balance is seen.
        Assert.True(hasArrived);
    }

    [Fact]
    public void Purchase_confirmation_closes_by_itself_but_not_when_clicked()
    {
        Order("$0.99", "Buy for $0.99");
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSuccessPopup>(), "the confirmation");
        game.Wait(1);
        // If this tap closed the popup, it would be gone at the check half a second later. The
        // next three seconds then cover the automatic closing.
        game.Tap("Thank you!");
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<PurchaseSuccessPopup>());
        game.Wait(3);
        Assert.False(PopUpsManager.IsOpen<PurchaseSuccessPopup>());
    }

    [Fact]
    public void Ad_free_time_is_offered_in_the_lobby_with_its_price_before_the_first_ads()
    {
        game.GoTo(ScreenType.MainMenu);
        // Assert.Superset takes the required texts first: all three must be on the screen, and
        // others may be there too.
        Assert.Superset(new HashSet<string> { "Remove adverts", "30 days", "$4.99" }, game.Texts.ToHashSet());
    }

    [Fact]
    public void Purchase_that_the_store_reports_twice_is_delivered_only_once()
    {
        Order("$0.99", "Buy for $0.99");
        files.Kill(game);
        // The store file is edited after the game was killed, so the running game cannot overwrite
        // the change.
        var orders = new LocalStore(Path.Combine(Files.DataFolder, "store.json"), static _ => { });
        // Putting the order back to pending makes the store report it again at the next start,
        // although its coins were already delivered.
        orders.ChangeState(orders.Orders.Single().TransactionId, LocalStore.OrderState.Pending);
        Start();
        game.Wait(2);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        // Opens the file anew to see the saved state. The repeated order must be confirmed even
        // though nothing is delivered for it.
        Assert.Equal(
            LocalStore.OrderState.Confirmed,
            new LocalStore(Path.Combine(Files.DataFolder, "store.json"), static _ => { }).Orders.Single().State
        );
    }

    [Fact]
    public void Prices_in_yen_are_recorded_without_decimals()
    {
        ConfigController.Instance.GetConfig<LocalStoreSettings>().region = "JP";
        // The prices depend on the region, so the products must be fetched again after it changes.
        Purchaser.Instance.FetchProducts();
        game.Wait(1);
        var price = Purchaser.Instance.GetLocalizedProductPriceStringByName("coins_2");
        Assert.Equal("¥300", price);
        Order(price, $"Buy for {price}");
        // Yen have no smaller unit: ¥300 is recorded as 300, not as 30000 as it would be with two
        // decimals.
        Assert.Equal((300, "JPY"), (SaveManager.RevenueTotal, SaveManager.LastPurchasedCurrencyCode));

        // Close the game to complete the analytics events, which are written in the background.
        game.Dispose();
        Assert.Contains(File.ReadLines(Path.Combine(Files.DataFolder, "analytics.jsonl")), static line =>
            line.Contains("iap_revenue_total") && line.Contains("300")
        );
    }

    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    public void Purchase_turns_off_ad_breaks_for_a_day(int firstLevelWithBreaks)
    {
        ConfigController.Instance.GetConfig<AdsSettings>().adbreak = firstLevelWithBreaks;
        ConfigController.Instance.GetConfig<GameplaySettings>().adBufferEnabled = 1;
        Grace.turnOffOnPurchase = 1;
        Grace.turnOffOnPurchaseDuration = 24;
        Order("$0.99", "Buy for $0.99");
        // With 0 there are no ad breaks, so the notice about the 24 hours would be pointless and
        // must not appear. The grace period itself starts in both cases.
        Assert.Equal(
            firstLevelWithBreaks > 0,
            game.Texts.Any(static text => text.Contains("24") && text.Contains("break"))
        );
        var gracePeriod = AdGracePeriodManager.Instance;
        // 23 and 25 hours lie on either side of the configured 24.
        Assert.True(gracePeriod.IsAdBreakGraceActive(Clock.UtcNow.AddHours(23)));
        Assert.False(gracePeriod.IsAdBreakGraceActive(Clock.UtcNow.AddHours(25)));
    }

    [Fact]
    public void Canceled_purchase_changes_nothing_and_returns_to_the_shop()
    {
        Order("$0.99", "Cancel");
        Assert.Contains("Nothing was bought", game.Texts);
        game.Wait(3);
        // After the wait the loading popup must be gone and the shop still open, so the player can
        // try again.
        Assert.Equal(
            (0, 0, false),
            (SaveManager.Coins, SaveManager.PurchaseCount, PopUpsManager.IsOpen<LoadingPopup>())
        );
        Assert.True(PopUpsManager.IsOpen<ShopCoinPopup>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Purchase_with_deferred_payment_is_delivered_when_it_is_paid_even_after_a_restart(bool isClosed)
    {
        Order("$0.99", "Pay later");
        Assert.Contains("You’ll get it as soon as it’s paid for.", game.Texts);
        Assert.False(PopUpsManager.IsOpen<LoadingPopup>());
        Assert.Equal(0, SaveManager.Coins);
        if (isClosed)
        {
            game.Dispose();
            Start();
            game.Wait(1);
        }
        else
        {
            game.Tap("OK");
            // The deferred payment goes through during this wait, but the thanks must not appear
            // over the shop. They follow in the main menu.
            game.Wait(61);
            Assert.DoesNotContain("Thank you!", game.Texts);
            // ToList takes a copy first, so closing popups cannot disturb the enumeration of the
            // stage.
            game.Screen.Stage.FindAll<PopUp>().ToList().ForEach(static open => open.Closed());
            game.GoTo(ScreenType.MainMenu);
            Assert.Contains("Thank you!", game.Texts);
        }

        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
    }

    [Fact]
    public void Success_popup_of_a_deferred_purchase_waits_until_another_open_popup_is_closed()
    {
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        Order("$0.99", "Pay later");
        game.Screen.Stage.FindAll<PopUp>().ToList().ForEach(static open => open.Closed());
        game.Screen.Stage.FindAll<MainMenuManager>().Single().ShowPendingPopUps();
        game.Wait(0.8);
        // Opened before the payment goes through, so that the success popup finds another popup in
        // its way.
        var other = game.Open(PopUpType.Settings);
        game.Wait(62);
        // The coins arrive while the settings are still open. The popup is the part that has to
        // wait.
        Assert.Equal(500, SaveManager.Coins);
        other.Close();
        game.WaitFor(() => game.Texts.Contains("Thank you!"), "the success popup");
    }

    [Fact]
    public void Background_does_not_flicker_between_the_shop_and_the_purchase_success_popup()
    {
        ShopRouter.OpenShop();
        game.Wait(1);
        var shop = game.Screen.Stage.FindAll<ShopPopupBase>().Single().Object;
        // Starts at 0, so the first frame passes with any darkness up to the limit. From then on
        // the last measured value is the lower bound.
        var shopDarkness = 0f;
        foreach (var button in (string[])["$0.99", "Buy for $0.99"])
        {
            game.Tap(button);
            for (var frame = 0; frame < 60; frame++)
            {
                game.Wait();
                // Checked in each of the 60 frames after a tap, because a flicker may last a
                // single frame. The whole picture has to stay equally dark during the change of
                // popups.
                Assert.InRange(Sight.VisibleGraphic.Darkness(game.Screen.Stage), 0.62f, 0.67f);

                // The payment dialog darkens the shop, which must not become brighter again until the purchase is
                // complete.
                Assert.InRange(Sight.VisibleGraphic.Darkness(game.Screen.Stage, shop), shopDarkness - 0.01f, 0.67f);
                // Raises the bound for the next frame: after 0.40, a value below 0.39 counts as
                // getting brighter.
                shopDarkness = Sight.VisibleGraphic.Darkness(game.Screen.Stage, shop);
            }

            Assert.InRange(shopDarkness, 0.62f, 0.67f);
        }

        Assert.Contains("Thank you!", game.Texts);
    }

    /// <summary>
    /// Taken from the enum, so a reason added later is tested without a change here.
    /// </summary>
    public static TheoryData<PurchaseFailureReason> Reasons => [.. Enum.GetValues<PurchaseFailureReason>()];

    [Theory]
    [MemberData(nameof(Reasons))]
    public void Failed_purchase_reports_its_reason_and_delivers_nothing(PurchaseFailureReason reason)
    {
        var received = new List<string>();
        Purchaser.Instance.onPurchaseFailed += (id, message) => received.Add($"{id} {message}");
        ConfigController.Instance.GetConfig<LocalStoreSettings>().failure = reason;
        Order("$0.99", "Buy for $0.99");
        // Assert.Single returns the one entry and fails if the handler was called twice or not at
        // all.
        Assert.StartsWith($"coins_1 Purchase failed: {reason} - ", Assert.Single(received));
        Assert.Equal(0, SaveManager.Coins);
    }

    [Fact]
    public void Products_can_be_bought_while_the_clock_is_fast_and_after_it_is_corrected()
    {
        var items = ConfigController.Instance.GetConfig<ShopCollection>().GetItems();
        // The player may own hints at the start, so the expected number is counted from here.
        var hints = SaveManager.Hints;
        // The first round runs 40 days ahead, the second after the clock has returned. Every item
        // is bought once in each.
        foreach (var clockChange in (int[])[40, -40])
        {
            TimerService.Instance.Move(TimeSpan.FromDays(clockChange));
            foreach (var item in items)
            {
                Purchaser.Instance.Purchase(item.Name);
                game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the payment dialog");
                game.Wait(0.5);
                // The invariant culture keeps the decimal point, so the label matches on machines
                // that write a comma.
                game.Tap($"Buy for ${item.PriceInUSD.ToString("F2", CultureInfo.InvariantCulture)}");
                game.WaitFor(
                    static () =>
                        PopUpsManager.IsOpen<PurchaseSuccessPopup>()
                        || PopUpsManager.IsOpen<HolidayOfferPurchaseSuccessPopup>(),
                    "the success popup"
                );
                // Gives the success popup time to close before the next purchase begins.
                game.Wait(3);
            }
        }

        // Doubled because each item is bought in both rounds.
        int Sum(ShopRewardType type) =>
            2 * items.Sum(item => item.Rewards.Where(reward => reward.type == type).Sum(static reward => reward.value));
        Assert.Equal(
            (Sum(ShopRewardType.Coins), hints + Sum(ShopRewardType.Hints), 2 * items.Count),
            (SaveManager.Coins, SaveManager.Hints, SaveManager.PurchaseCount)
        );
        // The ad-free time must add up over both rounds: days bought under the fast clock may
        // neither be lost nor last longer after the correction.
        Assert.Equal(Sum(ShopRewardType.NoAds), NoAdsManager.Instance.TimeLeft.TotalDays, 0.1);
        ShopRouter.OpenShop();
        game.Wait(0.5);
        Assert.DoesNotContain("No adverts", game.Texts);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Product_with_a_deferred_payment_can_be_bought_again_only_after_it_is_paid()
    {
        Order("$0.99", "Pay later");
        game.Tap("OK");
        game.Wait(1);
        // While the first payment is outstanding, the price button must not open the payment
        // dialog.
        game.Tap("$0.99");
        game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());
        game.Wait(61);
        game.Tap("$0.99");
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the payment dialog");
    }

    [Fact]
    [ExpectedErrors("The store is switched off")]
    public void Opening_the_shop_reconnects_to_a_store_that_was_unavailable()
    {
        // Read first, while the game that supplies the text is still running.
        var notice = Locally.GetLocal(LexoraKeys.STORE_OUT_OF_REACH);
        game.Dispose();
        // The settings must be in place before the new game is created, so that it starts with the
        // store switched off.
        files.OverrideSettings(typeof(LocalStoreSettings), """{ "delay": 0, "region": "US", "isOff": true }""");
        files.ReloadValues();
        game = new();
        game.Open(5);
        ShopRouter.OpenShop();
        game.Wait(0.5);
        Assert.Contains(notice, game.Texts);

        PopUpsManager.CurrentPopUp!.Close();
        game.Wait(0.5);
        // The store comes back without a restart. The order below opens the shop again, which has
        // to connect and replace the notice with prices.
        ConfigController.Instance.GetConfig<LocalStoreSettings>().isOff = false;
        Order("$0.99", "Buy for $0.99");
        Assert.Equal(500, SaveManager.Coins);
        Assert.DoesNotContain(notice, game.Texts);
    }

    /// <summary>
    /// Two bonus days apply if purchased ad-free time ended less than a day ago. The other cases
    /// miss this: 25 hours are too long, free time does not count, and in the last case the time is
    /// still running.
    /// </summary>
    [Theory]
    [InlineData(-1, NoAdsType.Purchased, 32)]
    [InlineData(-25, NoAdsType.Purchased, 30)]
    [InlineData(-1, NoAdsType.Free, 30)]
    [InlineData(1, NoAdsType.Purchased, 30)]
    public void Ad_free_purchase_keeps_its_bonus_days_if_it_is_paid_after_the_offer_has_ended(
        int hoursLeft,
        NoAdsType last,
        int days
    )
    {
        var now = VexDateTime.UtcNow;
        SaveManager.NoAdsPurchasedTime = now.AddDays(-30);
        SaveManager.NoAdsEndTime = now.AddHours(hoursLeft);
        SaveManager.LastNoAdsType = last;
        Purchaser.Instance.Purchase("no_ads");
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the payment dialog");
        game.Wait(0.5);

        // Let the offer end while the payment dialog is open.
        SaveManager.LastNoAdsType = NoAdsType.Free;
        game.Tap("Pay later");
        game.Wait(1);
        // The order is still unpaid here, so its bonus days must have been saved with it to
        // survive the restart.
        files.Kill(game);
        Start();
        game.Wait(1);
        // Time that is still running is added: one hour is about 0.04 days, more than the
        // tolerance. Math.Max keeps an end in the past from being subtracted.
        Assert.Equal(days + (Math.Max(0, hoursLeft) / 24.0), (SaveManager.NoAdsEndTime - now).TotalDays, 0.01);
    }

    [Fact]
    [ExpectedErrors("InvalidOperationException: test")]
    public void Purchase_is_delivered_even_if_an_event_handler_throws()
    {
        // The handler runs inside the game's own event, so its exception must not stop the
        // delivery or the success popup.
        Purchaser.Instance.onPurchaseSucceeded += static _ => throw new InvalidOperationException("test");
        Order("$0.99", "Buy for $0.99");
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        Assert.Contains("Thank you!", game.Texts);
    }

    [Fact]
    [ExpectedErrors("can't be written", "[IAP] Failed to save")]
    public void Purchase_on_a_full_disk_is_delivered_when_there_is_space_again()
    {
        var disk = KeyValueStore.Current;
        // The path leads through the file values.txt as if it were a folder, so saving fails.
        KeyValueStore.Current = new(Path.Combine(Files.DataFolder, "values.txt", "no folder"));
        Order("$0.99", "Buy for $0.99");
        // Coins that cannot be saved are not handed out, but the player must not be stuck behind
        // the loading popup either.
        Assert.Equal((0, false), (SaveManager.Coins, PopUpsManager.IsOpen<LoadingPopup>()));

        KeyValueStore.Current = disk;
        // The game tries again by itself within this time. The restart afterwards shows that the
        // delivery was saved and is not repeated.
        game.Wait(12);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        files.Kill(game);
        Start();
        game.Wait(1);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
    }

    [Fact]
    public void Purchase_is_delivered_once_even_if_the_store_cannot_save_its_confirmation_at_first()
    {
        // A folder with the name of the store's temporary file makes every write fail.
        var obstacle = Path.Combine(Files.DataFolder, "store.json.new");
        var store = game.Screen.Stage.FindAll<StoreController>().Single();
        var attempts = 0;
        // The obstacle appears when the order is reported as pending, so the store can still save
        // the order itself but not its confirmation.
        store.PurchasePending += _ => Directory.CreateDirectory(obstacle);
        store.ConfirmationFailed += _ => attempts++;
        Order("$0.99", "Buy for $0.99");
        Assert.Contains("Thank you!", game.Texts);
        game.Wait(70);
        // Repeated attempts to confirm must not deliver the coins again.
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        Assert.DoesNotContain("Nothing was bought", game.Texts);

        // There are only a few attempts, because the delay between them grows.
        Assert.InRange(attempts, 3, 6);
        Directory.Delete(obstacle);
        // Long enough for the next attempt, whose delay has grown with the failures before it.
        game.Wait(100);
        Assert.Equal(
            LocalStore.OrderState.Confirmed,
            new LocalStore(Path.Combine(Files.DataFolder, "store.json"), static _ => { }).Orders.Single().State
        );
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Deferred_purchase_on_a_full_disk_is_delivered_when_there_is_space_again(bool isClosed)
    {
        Order("$0.99", "Pay later");
        // Created after the order was saved as deferred, so the store cannot record the payment
        // when it falls due.
        var obstacle = Directory.CreateDirectory(Path.Combine(Files.DataFolder, "store.json.new"));
        if (isClosed)
        {
            game.Dispose();
            Start();
        }

        game.Wait(70);
        // The payment would have gone through by now, as other tests wait 61 seconds for it.
        // Without a saved payment nothing may be delivered.
        Assert.Equal(0, SaveManager.Coins);
        obstacle.Delete();
        game.Wait(70);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
    }

    [Fact]
    public void Purchase_is_delivered_even_if_the_shop_has_removed_the_product_meanwhile()
    {
        var shop = ConfigController.Instance.GetConfig<ShopCollection>();
        var item = shop.GetItemByName("coins_1")!;
        ShopRouter.OpenShop();
        game.Wait(0.5);
        game.Tap("$0.99");
        game.Wait(0.5);
        // Removed between opening the payment dialog and paying, so the delivery cannot rely on
        // the shop's current list.
        shop.items.Remove(item);
        game.Tap("Buy for $0.99");
        game.Wait(1);
        // The empty list shows that the order is finished and will not be delivered again at the
        // next start.
        Assert.Equal((500, 0), (SaveManager.Coins, PlayerSave.Instance.PendingPurchases!.orders.Count));
        Assert.Contains("Thank you!", game.Texts);
        Assert.False(PopUpsManager.IsOpen<LoadingPopup>());
    }

    [Fact]
    public void Paid_order_of_an_unknown_product_is_delivered_when_the_shop_lists_the_product()
    {
        var order = new PendingPurchase
        {
            transactionId = "1",
            name = "coins_new",
            productId = "new",
        };
        PlayerSave.Instance.PendingPurchases!.orders.Add(order);
        // Written to disk so that the restarted game finds an order whose name the shop does not
        // know.
        PlayerSave.Instance.SaveToLocal();
        game.Dispose();
        Start();
        game.Wait(1);
        // The order must be kept unchanged: dropping it would lose a purchase that was paid for.
        Assert.Equal((0, order), (SaveManager.Coins, Assert.Single(PlayerSave.Instance.PendingPurchases!.orders)));

        ConfigController
            .Instance.GetConfig<ShopCollection>()
            .items.Add(new() { name = "coins_new", rewards = [new() { type = ShopRewardType.Coins, value = 70 }] });
        // Setting this delivers the waiting orders at once, which is why the coins are checked
        // without a wait.
        Purchaser.Instance.CanDeliver = true;
        Assert.Equal(70, SaveManager.Coins);
    }
}
