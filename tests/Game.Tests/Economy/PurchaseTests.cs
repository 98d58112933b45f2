using Lexora.LocalBackend;

namespace Lexora.Game.Tests.Economy;

public sealed class PurchaseTests : ShopTest
{
    private static AdGraceSettings Grace => ConfigController.Instance.GetConfig<AdGraceSettings>();

    [Fact]
    public void What_is_bought_comes_once_and_is_thanked_for()
    {
        Order("$1.99", "Buy for $1.99");
        Assert.Contains("Thank you!", game.Texts);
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
        Assert.Equal((1200, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        Assert.Empty(game.Errors);

        game.Dispose();
        Assert.Single(File.ReadLines(Path.Combine(Files.DataFolder, "analytics.jsonl")), static line =>
            line.Contains("\"service\":\"AppsFlyer\",\"call\":\"purchase\"")
        );
    }

    [Fact]
    public void The_counter_rises_when_the_coins_reach_it()
    {
        Order("$1.99", "Buy for $1.99");
        var hasArrived = false;
        var stage = game.Screen.Stage;
        stage.FindAll<PurchaseSuccessPopup>().Single().Object.Find<CoinFlight>()!.Get<Particles>()!.Arrived += _ =>
            hasArrived = true;
        var counter = stage.FindAll<CoinWalletUI>().Last().Object.Find("Balance")!.Get<Label>()!;
        Assert.Equal("0", counter.Text);
        game.WaitFor(() => counter.Text != "0", "the counter");
        Assert.True(hasArrived);
    }

    [Fact]
    public void An_order_that_the_store_delivers_again_is_paid_once()
    {
        Order("$0.99", "Buy for $0.99");
        files.Kill(game);
        var orders = new LocalStore(Path.Combine(Files.DataFolder, "store.json"), static _ => { });
        orders.Move(orders.Orders.Single().TransactionId, LocalStore.OrderState.Pending);
        Start();
        game.Wait(2);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        Assert.Equal(
            LocalStore.OrderState.Confirmed,
            new LocalStore(Path.Combine(Files.DataFolder, "store.json"), static _ => { }).Orders.Single().State
        );
    }

    [Fact]
    public void Yen_have_no_hundredths()
    {
        ConfigController.Instance.GetConfig<LocalStoreSettings>().region = "JP";
        Purchaser.Instance.FetchProducts();
        game.Wait(1);
        var price = Purchaser.Instance.GetLocalizedProductPriceStringByName("coins_2");
        Order(price, $"Buy for {price}");
        Assert.Equal((300, "JPY"), (SaveManager.RevenueTotal, SaveManager.LastPurchasedCurrencyCode));

        // It is written beside the game.
        game.Dispose();
        Assert.Contains(File.ReadLines(Path.Combine(Files.DataFolder, "analytics.jsonl")), static line =>
            line.Contains("iap_revenue_total") && line.Contains("300")
        );
    }

    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    public void Who_buys_something_is_left_in_peace_for_hours_and_reads_so_where_there_are_breaks(
        int firstLevelWithBreaks
    )
    {
        ConfigController.Instance.GetConfig<AdsSettings>().adbreak = firstLevelWithBreaks;
        ConfigController.Instance.GetConfig<GameplaySettings>().adBufferEnabled = 1;
        (Grace.turnOffOnPurchase, Grace.turnOffOnPurchaseDuration) = (1, 24);
        Order("$0.99", "Buy for $0.99");
        Assert.Equal(
            firstLevelWithBreaks > 0,
            game.Texts.Any(static text => text.Contains("24") && text.Contains("break"))
        );
        var peace = AdGracePeriodManager.Instance;
        Assert.True(peace.IsAdBreakGraceActive(Clock.UtcNow.AddHours(23)));
        Assert.False(peace.IsAdBreakGraceActive(Clock.UtcNow.AddHours(25)));
    }

    [Fact]
    public void Who_changes_their_mind_pays_nothing()
    {
        Order("$0.99", "Cancel");
        Assert.Contains("Nothing was bought", game.Texts);
        game.Wait(3);
        Assert.Equal(
            (0, 0, false),
            (SaveManager.Coins, SaveManager.PurchaseCount, PopUpsManager.IsOpen<LoadingPopup>())
        );
        Assert.True(PopUpsManager.IsOpen<ShopCoinPopup>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_paid_later_comes_a_minute_later_or_at_the_next_start(bool isClosed)
    {
        Order("$0.99", "Pay later");
        Assert.Contains("It comes as soon as it is paid.", game.Texts);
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
            game.Wait(61);
            Assert.DoesNotContain("Thank you!", game.Texts);
            game.Screen.Stage.FindAll<PopUp>().ToList().ForEach(static open => open.Closed());
            game.GoTo(ScreenType.MainMenu);
            Assert.Contains("Thank you!", game.Texts);
        }

        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
    }

    [Fact]
    public void Thanks_that_come_while_the_lobby_tells_of_something_else_are_next()
    {
        game.GoTo(ScreenType.MainMenu);
        game.AnswerLobby();
        Order("$0.99", "Pay later");
        game.Screen.Stage.FindAll<PopUp>().ToList().ForEach(static open => open.Closed());
        game.Screen.Stage.FindAll<MainMenuManager>().Single().ShowPendingPopUps();
        game.Wait(0.8);
        var other = game.Open(PopUpType.Settings);
        game.Wait(62);
        Assert.Equal(500, SaveManager.Coins);
        other.Close();
        game.WaitFor(() => game.Texts.Contains("Thank you!"), "the thanks");
    }

    [Fact]
    public void The_game_stays_as_dark_as_it_is_from_the_shop_to_the_thanks_and_so_does_the_shop_from_the_price_on()
    {
        ShopRouter.OpenShop();
        game.Wait(1);
        var (shop, darkness) = (game.Screen.Stage.FindAll<ShopPopupBase>().Single().Object, 0f);
        foreach (var button in (string[])["$0.99", "Buy for $0.99"])
        {
            game.Tap(button);
            for (var frame = 0; frame < 60; frame++)
            {
                game.Wait();
                Assert.InRange(Sight.SeenPart.Darkness(game.Screen.Stage), 0.62f, 0.67f);
                Assert.InRange(Sight.SeenPart.Darkness(game.Screen.Stage, shop), darkness - 0.01f, 0.67f);
                darkness = Sight.SeenPart.Darkness(game.Screen.Stage, shop);
            }

            Assert.InRange(darkness, 0.62f, 0.67f);
        }

        Assert.Contains("Thank you!", game.Texts);
    }

    public static TheoryData<PurchaseFailureReason> Reasons => [.. Enum.GetValues<PurchaseFailureReason>()];

    [Theory]
    [MemberData(nameof(Reasons))]
    public void The_store_can_refuse_for_any_reason(PurchaseFailureReason reason)
    {
        var received = new List<string>();
        Purchaser.Instance.onPurchaseFailed += (id, why) => received.Add($"{id} {why}");
        ConfigController.Instance.GetConfig<LocalStoreSettings>().failure = reason;
        Order("$0.99", "Buy for $0.99");
        Assert.StartsWith($"coins_1 Purchase failed: {reason} - ", Assert.Single(received));
        Assert.Equal(0, SaveManager.Coins);
    }

    [Fact]
    public void All_that_is_sold_comes_twice_with_the_clock_ahead_and_back()
    {
        var (goods, hints) = (ConfigController.Instance.GetConfig<ShopCollection>().GetItems(), SaveManager.Hints);
        foreach (var turn in (int[])[40, -40])
        {
            TimerService.Instance.Move(TimeSpan.FromDays(turn));
            foreach (var item in goods)
            {
                Purchaser.Instance.Purchase(item.Name);
                game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the sheet");
                game.Wait(0.5);
                game.Tap($"Buy for ${item.PriceInUSD.ToString("F2", CultureInfo.InvariantCulture)}");
                game.WaitFor(
                    static () =>
                        PopUpsManager.IsOpen<PurchaseSuccessPopup>()
                        || PopUpsManager.IsOpen<HolidayOfferPurchaseSuccessPopup>(),
                    "the thanks"
                );
                game.Wait(3);
            }
        }

        int Sum(ShopRewardType type) =>
            2 * goods.Sum(item => item.Rewards.Where(reward => reward.type == type).Sum(static reward => reward.value));
        Assert.Equal(
            (Sum(ShopRewardType.Coins), hints + Sum(ShopRewardType.Hints), 2 * goods.Count),
            (SaveManager.Coins, SaveManager.Hints, SaveManager.PurchaseCount)
        );
        Assert.Equal(Sum(ShopRewardType.NoAds), NoAdsManager.Instance.TimeLeft.TotalDays, 0.1);
        ShopRouter.OpenShop();
        game.Wait(0.5);
        Assert.DoesNotContain("No adverts", game.Texts);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void What_was_paid_later_can_be_bought_again_in_the_open_shop()
    {
        Order("$0.99", "Pay later");
        game.Tap("OK");
        game.Wait(1);
        game.Tap("$0.99");
        game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());
        game.Wait(61);
        game.Tap("$0.99");
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the sheet");
    }

    [Fact]
    public void A_store_that_was_out_of_reach_is_tried_again_when_the_shop_opens()
    {
        var words = Locally.GetLocal(LexoraKeys.STORE_OUT_OF_REACH);
        game.Dispose();
        files.LayOver(typeof(LocalStoreSettings), """{ "delay": 0, "region": "US", "isOff": true }""");
        files.OpenValues();
        game = new();
        game.Open(5);
        ShopRouter.OpenShop();
        game.Wait(0.5);
        Assert.Contains(words, game.Texts);

        PopUpsManager.CurrentPopUp!.Close();
        game.Wait(0.5);
        ConfigController.Instance.GetConfig<LocalStoreSettings>().isOff = false;
        Order("$0.99", "Buy for $0.99");
        Assert.Equal(500, SaveManager.Coins);
        Assert.DoesNotContain(words, game.Texts);
    }

    [Theory]
    [InlineData(-1, NoAdsType.Purchased, 32)]
    [InlineData(-25, NoAdsType.Purchased, 30)]
    [InlineData(-1, NoAdsType.Free, 30)]
    [InlineData(1, NoAdsType.Purchased, 30)]
    public void Who_buys_days_again_as_soon_as_theirs_have_run_out_gets_two_more_however_late_they_are_paid(
        int hoursLeft,
        NoAdsType last,
        int days
    )
    {
        var now = VexDateTime.UtcNow;
        (SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime, SaveManager.LastNoAdsType) = (
            now.AddDays(-30),
            now.AddHours(hoursLeft),
            last
        );
        Purchaser.Instance.Purchase("no_ads");
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the sheet");
        game.Wait(0.5);

        // The offer ends behind the sheet.
        SaveManager.LastNoAdsType = NoAdsType.Free;
        game.Tap("Pay later");
        game.Wait(1);
        files.Kill(game);
        Start();
        game.Wait(1);
        Assert.Equal(days + (Math.Max(0, hoursLeft) / 24.0), (SaveManager.NoAdsEndTime - now).TotalDays, 0.01);
    }

    [Fact]
    public void A_listener_that_fails_keeps_nothing_from_the_player()
    {
        Purchaser.Instance.onPurchaseSucceeded += static _ => throw new InvalidOperationException("test");
        Order("$0.99", "Buy for $0.99");
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        Assert.Contains("Thank you!", game.Texts);
    }

    [Fact]
    public void A_full_disk_delays_what_is_bought_and_loses_nothing()
    {
        var disk = KeyValueStore.Current;
        KeyValueStore.Current = new(Path.Combine(Files.DataFolder, "values.txt", "no folder"));
        Order("$0.99", "Buy for $0.99");
        Assert.Equal((0, false), (SaveManager.Coins, PopUpsManager.IsOpen<LoadingPopup>()));

        KeyValueStore.Current = disk;
        game.Wait(12);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        files.Kill(game);
        Start();
        game.Wait(1);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
    }

    [Fact]
    public void A_store_that_cannot_note_a_delivery_takes_nothing_back()
    {
        var inWay = Path.Combine(Files.DataFolder, "store.json.new");
        var (store, tries) = (game.Screen.Stage.FindAll<StoreController>().Single(), 0);
        store.PurchasePending += _ => Directory.CreateDirectory(inWay);
        store.ConfirmationFailed += _ => tries++;
        Order("$0.99", "Buy for $0.99");
        Assert.Contains("Thank you!", game.Texts);
        game.Wait(70);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
        Assert.DoesNotContain("Nothing was bought", game.Texts);

        // It asks less and less often.
        Assert.InRange(tries, 3, 6);
        Directory.Delete(inWay);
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
    public void What_is_paid_later_on_a_full_disk_comes_when_there_is_room(bool isClosed)
    {
        Order("$0.99", "Pay later");
        var inWay = Directory.CreateDirectory(Path.Combine(Files.DataFolder, "store.json.new"));
        if (isClosed)
        {
            game.Dispose();
            Start();
        }

        game.Wait(70);
        Assert.Equal(0, SaveManager.Coins);
        inWay.Delete();
        game.Wait(70);
        Assert.Equal((500, 1), (SaveManager.Coins, SaveManager.PurchaseCount));
    }

    [Fact]
    public void What_is_bought_arrives_when_it_has_left_the_shop_meanwhile()
    {
        var shop = ConfigController.Instance.GetConfig<ShopCollection>();
        var item = shop.GetItemByName("coins_1")!;
        ShopRouter.OpenShop();
        game.Wait(0.5);
        game.Tap("$0.99");
        game.Wait(0.5);
        shop.items.Remove(item);
        game.Tap("Buy for $0.99");
        game.Wait(1);
        Assert.Equal((500, 0), (SaveManager.Coins, PlayerSave.Instance.PendingPurchases!.orders.Count));
        Assert.Contains("Thank you!", game.Texts);
        Assert.False(PopUpsManager.IsOpen<LoadingPopup>());
    }

    [Fact]
    public void An_order_that_the_shop_never_knew_waits_for_it()
    {
        var order = new PendingPurchase
        {
            transactionId = "1",
            name = "coins_new",
            productId = "new",
        };
        PlayerSave.Instance.PendingPurchases!.orders.Add(order);
        PlayerSave.Instance.SaveToLocal();
        game.Dispose();
        Start();
        game.Wait(1);
        Assert.Equal((0, order), (SaveManager.Coins, Assert.Single(PlayerSave.Instance.PendingPurchases!.orders)));

        ConfigController
            .Instance.GetConfig<ShopCollection>()
            .items.Add(new() { name = "coins_new", rewards = [new() { type = ShopRewardType.Coins, value = 70 }] });
        Purchaser.Instance.CanDeliver = true;
        Assert.Equal(70, SaveManager.Coins);
    }
}
