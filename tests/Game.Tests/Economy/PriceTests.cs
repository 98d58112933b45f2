/*
 * Walks through the popups of PopUpCatalog to check how their price buttons look and what pressing
 * them does, then checks keyboard selection in one popup. The first test collects every button
 * that shows a price and notes missing markings or wallets. The second first records the way to
 * each coin button, then replays it with a full and a short wallet and lets TryBuy compare coins
 * and belongings before and after the tap. Faults are gathered in sets, so one failure lists them
 * all.
 */
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Economy;

/// <summary>Tests the appearance, the charged amount and the keyboard selection of price buttons in popups.</summary>
public sealed class PriceTests : IDisposable
{
    /// <summary>
    /// Picture names that make a button count as a price. They must match the names of the pictures
    /// used in the popups.
    /// </summary>
    private static readonly string[] PriceIcons = ["coin", "advert", "bag"];

    private readonly TestFiles files = new();

    public void Dispose()
    {
        // Backend and consent are set through static methods of TestGame, so they are put back to
        // keep one test from affecting the next.
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
        files.Dispose();
    }

    [Fact]
    public void Popups_with_coin_prices_also_show_the_coin_balance()
    {
        PopUpCatalog.Prepare(files);
        // The region yields prices in dollars, which IsPrice recognizes by the dollar sign.
        files.OverrideSettings(typeof(LocalStoreSettings), """{ "delay": 0, "region": "US" }""");
        using var game = new TestGame();
        game.EnableAds();
        // Price labels depend on the loaded products, so the walk must not begin earlier.
        game.WaitFor(static () => Purchaser.Instance.AreProductsReady, "the products of the store");
        var prices = new HashSet<string>();
        var faults = new HashSet<string>();
        PopUpCatalog.GoThrough(game, PopUpCatalog.States, () =>
        {
            // Without an open popup the list is empty and the step is skipped.
            foreach (var button in PopUpsManager.CurrentPopUp?.Object.FindAll<Button>().Where(IsPrice) ?? [])
            {
                var popUp = PopUpsManager.CurrentPopUp!.Object;
                var price = $"{popUp.Name}: {button.Object.Name}";
                // A set, because the same button can turn up in several states but should count
                // once.
                prices.Add(price);
                if (!button.HasPrice)
                {
                    faults.Add($"Not marked as a price: {price}");
                }

                if (GetIcons(button).Contains("coin") && popUp.Find<CoinWalletUI>() == null)
                {
                    faults.Add($"No wallet next to a coin price: {price}");
                }
            }
        });
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        // The lower bound keeps the test from passing when hardly any price was found, for example
        // because the icons were renamed.
        Assert.InRange(prices.Count, 10, 100);

        // A button has a price if it shows a price icon or an amount in dollars.
        static bool IsPrice(Button button) =>
            GetIcons(button).Any(PriceIcons.Contains)
            || button.Object.FindAll<Label>().Any(static label => label.Text.Contains('$'));

        static IEnumerable<string> GetIcons(Button button) =>
            button.Object.FindAll<Picture>().Select(static picture => picture.Name);
    }

    /// <summary>
    /// Presses every button with a coin price in every popup, once with enough coins and once with too few.
    /// </summary>
    [Fact]
    public void Coins_are_charged_only_if_the_purchased_item_is_delivered()
    {
        PopUpCatalog.Prepare(files);
        using var game = new TestGame();
        var offers = new List<(Action<TestGame>[] States, int Button)>();
        foreach (var states in PopUpCatalog.States)
        {
            var shown = 0;
            PopUpCatalog.GoThrough(game, [states], () =>
            {
                // Counts the actions carried out so far. A button seen after the second of three
                // actions is stored with states[..2], the shortest way to reach it.
                shown++;
                for (var button = 0; button < FindCoinButtons().Count; button++)
                {
                    offers.Add((states[..shown], button));
                }
            });
        }

        var faults = new HashSet<string>();
        foreach (var (states, button) in offers)
        {
            foreach (var canPay in new[] { true, false })
            {
                var remaining = states.Length;
                // Replays the stored actions for each wallet. The countdown lets the purchase
                // happen after the last action alone: with two actions, remaining goes from 2 to 1
                // to 0.
                PopUpCatalog.GoThrough(game, [states], () =>
                {
                    remaining--;
                    if (remaining == 0 && TryBuy(game, button, canPay) is { } fault)
                    {
                        faults.Add(fault);
                    }
                });
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.InRange(offers.Count, 2, 20);
    }

    /// <summary>Presses a coin button of the open popup. Returns what went wrong, or null.</summary>
    private static string? TryBuy(TestGame game, int index, bool canPay)
    {
        var popUp = PopUpsManager.CurrentPopUp!.Object.Name;
        var text = FindCoinButtons()[index].Text;
        // Joins all digits of the label, so "1,200" becomes 1200. The label must therefore contain
        // no second number.
        var price = int.Parse(string.Concat(text.Where(char.IsAsciiDigit)), CultureInfo.InvariantCulture);
        // One coin too few is the tightest case that must be refused.
        var coins = canPay ? 10 * price : price - 1;
        SaveManager.Coins = coins;
        var before = GetBelongings();
        game.Wait(1);
        // The button is looked up again, since the popup may have changed during the wait.
        game.Screen.Tap(TestGame.PositionOf(FindCoinButtons()[index]));
        game.Wait(0.3);

        var paid = coins - SaveManager.Coins;
        var isDelivered = GetBelongings() != before;
        var expected = canPay ? price : 0;
        // A wrong amount is reported first. The delivery is judged only if the payment was right,
        // for example 900 coins left of 1000 at a price of 100.
        return paid != expected ? $"Took {paid} coins instead of {expected}: button \"{text}\" in {popUp}"
            : isDelivered && !canPay ? $"Delivered without payment: button \"{text}\" in {popUp}"
            : !isDelivered && canPay ? $"Delivered nothing for {price} coins: button \"{text}\" in {popUp}"
            : null;
    }

    /// <summary>
    /// Requiring a digit leaves out buttons that merely show a coin, and guarantees that TryBuy has
    /// a number to parse.
    /// </summary>
    private static List<Button> FindCoinButtons() =>
        [
            .. (PopUpsManager.CurrentPopUp?.Object.FindAll<Button>() ?? []).Where(static button =>
                button.IsActiveAndEnabled
                && button.Text.Any(char.IsAsciiDigit)
                && button.Object.FindAll<Picture>().Any(static picture => picture.Name == "coin")
            ),
        ];

    /// <summary>Returns the number of moves left in the level, and the player's cloud save without the coins.</summary>
    private static string GetBelongings()
    {
        var belongings = TestGame.CloudProgress;
        // The coins and their ledger change with the payment itself, so leaving them in would make
        // each payment look like a delivery.
        belongings["playerInventoryData"]!["coins"] = null;
        belongings["playerInventoryData"]!["coinLedger"] = null;
        return belongings.ToJsonString() + PlayerSave.Instance.BoardState.energy;
    }

    [Fact]
    public void Enter_key_buys_only_an_offer_selected_with_the_arrow_keys()
    {
        files.OverrideSettings(typeof(LocalStoreSettings), """{ "delay": 0, "region": "US" }""");
        using var game = new TestGame();
        game.WaitFor(static () => Purchaser.Instance.AreProductsReady, "the products of the store");
        var keys = game.Screen.Stage.Pointer;
        var offer = ConfigController
            .Instance.GetConfig<ShopCollection>()
            .GetItemByName(ShopCollection.NO_ADS_BUNDLE_NAME)!;
        game.Open<NoAdsPopup>().Initialize(offer);
        // Nothing has been selected yet, so Enter must not start a purchase.
        PressEnter();
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());

        SelectPrice();
        PressEnter();
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the payment dialog");
        // A second Enter must not confirm the payment: the dialog has to stay open.
        PressEnter();
        Assert.True(PopUpsManager.IsOpen<PurchaseSheet>());

        // Closing the popup resets the selection.
        game.Screen.PressBack();
        game.Wait(1);
        // Selects the price once more, so that the popup is closed with a selection in place.
        SelectPrice();
        game.Screen.PressBack();
        game.Wait(1);
        game.Open<NoAdsPopup>().Initialize(offer);
        PressEnter();
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());

        void PressEnter()
        {
            keys.ClickSelected();
            game.Wait(1);
        }

        void SelectPrice()
        {
            for (var step = 0; keys.Selected?.Get<Button>()?.HasPrice != true; step++)
            {
                // Ends the search after six steps, so a price that cannot be reached fails the
                // test instead of looping forever.
                Assert.InRange(step, 0, 5);
                // Alternates between the two vertical directions, so the direction that leads to
                // the price need not be known.
                keys.StepSelection(step % 2 == 0 ? Vector2.UnitY : -Vector2.UnitY);
                game.Wait(0.2);
            }
        }
    }
}
