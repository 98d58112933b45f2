using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Economy;

/// <summary>Nobody pays by going on with a key.</summary>
public sealed class PriceTests : IDisposable
{
    private static readonly string[] Signs = ["coin", "advert", "bag"];

    private readonly OwnFiles files = new();

    public void Dispose()
    {
        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        PlayedGame.SetConsent(PlayedGame.NobodyAsks);
        files.Dispose();
    }

    [Fact]
    public void Each_price_in_a_popup_bears_its_mark()
    {
        PopUpTable.Prepare(files);
        files.LayOver(typeof(LocalStoreSettings), """{ "delay": 0, "region": "US" }""");
        using var game = new PlayedGame();
        game.BringAdverts();
        game.WaitFor(static () => Purchaser.Instance.AreProductsReady, "the store");
        var (prices, faults) = (new HashSet<string>(), new HashSet<string>());
        PopUpTable.GoThrough(game, PopUpTable.States, () =>
        {
            foreach (var button in PopUpsManager.CurrentPopUp?.Object.FindAll<Button>().Where(IsPrice) ?? [])
            {
                var popUp = PopUpsManager.CurrentPopUp!.Object;
                var price = $"{popUp.Name}: {button.Object.Name}";
                prices.Add(price);
                if (!button.HasPrice)
                {
                    faults.Add($"{price} bears no mark");
                }

                if (SignsOf(button).Contains("coin") && popUp.Find<CoinWalletUI>() == null)
                {
                    faults.Add($"{price} asks for coins where the player doesn't see his own");
                }
            }
        });
        Assert.Empty(faults);
        Assert.InRange(prices.Count, 10, 100);

        // As a player tells it: by its sign or by an amount of money.
        static bool IsPrice(Button button) =>
            SignsOf(button).Any(Signs.Contains)
            || button.Object.FindAll<Label>().Any(static label => label.Text.Contains('$'));

        static IEnumerable<string> SignsOf(Button button) =>
            button.Object.FindAll<Picture>().Select(static picture => picture.Name);
    }

    /// <summary>Who adds a price hears here that it takes no coins, or that it brings nothing.</summary>
    [Fact]
    public void Each_price_in_coins_is_paid_for_something_and_nothing_comes_without_it()
    {
        PopUpTable.Prepare(files);
        using var game = new PlayedGame();
        var prices = new List<Action<PlayedGame>[]>();
        foreach (var states in PopUpTable.States)
        {
            var shown = 0;
            PopUpTable.GoThrough(game, [states], () =>
            {
                shown++;
                if (Find() != null)
                {
                    prices.Add(states[..shown]);
                }
            });
        }

        var faults = new HashSet<string>();
        foreach (var states in prices)
        {
            foreach (var isRich in new[] { true, false })
            {
                var left = states.Length;
                PopUpTable.GoThrough(game, [states], () =>
                {
                    if (--left > 0)
                    {
                        return;
                    }

                    var (name, price) = (
                        PopUpsManager.CurrentPopUp!.Object.Name,
                        int.Parse(Find()!.Text, CultureInfo.InvariantCulture)
                    );
                    var coins = SaveManager.Coins = isRich ? 10 * price : price - 1;
                    var before = Belongings();
                    game.Wait(1);
                    game.Screen.Tap(PlayedGame.PlaceOf(Find()!));
                    game.Wait(0.3);
                    var (paid, isGiven) = (coins - SaveManager.Coins, Belongings() != before);
                    if (paid != (isRich ? price : 0) || isGiven != isRich)
                    {
                        faults.Add(
                            $"{name} takes {paid} coins for {price} from who has {coins}, and gives {(isGiven ? "something" : "nothing")}"
                        );
                    }
                });
            }
        }

        Assert.Empty(faults);
        Assert.InRange(prices.Count, 2, 20);

        static Button? Find() =>
            PopUpsManager
                .CurrentPopUp?.Object.FindAll<Button>()
                .FirstOrDefault(static button =>
                    button is { IsActiveAndEnabled: true, Text.Length: > 0 }
                    && button.Text.All(char.IsAsciiDigit)
                    && button.Object.FindAll<Picture>().Any(static picture => picture.Name == "coin")
                );

        // Without the purse, and with the moves of the board.
        static string Belongings()
        {
            var all = PlayedGame.Belongings;
            all["playerInventoryData"]!["coins"] = all["playerInventoryData"]!["coinLedger"] = null;
            return all.ToJsonString() + PlayerSave.Instance.BoardState.energy;
        }
    }

    [Fact]
    public void Enter_buys_only_what_the_arrows_have_led_to()
    {
        files.LayOver(typeof(LocalStoreSettings), """{ "delay": 0, "region": "US" }""");
        using var game = new PlayedGame();
        game.WaitFor(static () => Purchaser.Instance.AreProductsReady, "the store");
        var (keys, offer) = (
            game.Screen.Stage.Pointer,
            ConfigController.Instance.GetConfig<ShopCollection>().GetItemByName(ShopCollection.NO_ADS_BUNDLE_NAME)!
        );
        game.Open<NoAdsPopup>().Initialize(offer);
        Enter();
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());

        LeadToPrice();
        Enter();
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the sheet");
        Enter();
        Assert.True(PopUpsManager.IsOpen<PurchaseSheet>());

        // Whoever has closed an offer hasn't chosen its price for the next time.
        game.Screen.PressBack();
        game.Wait(1);
        LeadToPrice();
        game.Screen.PressBack();
        game.Wait(1);
        game.Open<NoAdsPopup>().Initialize(offer);
        Enter();
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());

        void Enter()
        {
            keys.ClickSelected();
            game.Wait(1);
        }

        void LeadToPrice()
        {
            for (var step = 0; keys.Selected?.Get<Button>()?.HasPrice != true; step++)
            {
                Assert.InRange(step, 0, 5);
                keys.Step(step % 2 == 0 ? Vector2.UnitY : -Vector2.UnitY);
                game.Wait(0.2);
            }
        }
    }
}
