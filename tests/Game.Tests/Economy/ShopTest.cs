namespace Lexora.Game.Tests.Economy;

/// <summary>
/// Base class of tests that play the whole game with a store, at a level at which coins are unlocked.
/// </summary>
public abstract class ShopTest : IDisposable
{
    private protected readonly TestFiles files = new();
    private protected TestGame game;

    protected ShopTest()
    {
        files.OverrideSettings(typeof(LocalStoreSettings), """{ "delay": 0, "region": "US" }""");
        game = Start();
    }

    private protected TestGame Start()
    {
        files.ReloadValues();
        game = new();
        game.WaitFor(static () => Purchaser.Instance.AreProductsReady, "the products of the store");
        if (TestGame.Level < 5)
        {
            game.Open(5);
        }

        return game;
    }

    /// <summary>Clicks the price of a product in the shop, and then a button of the payment dialog.</summary>
    /// <param name="isQuick">Returns immediately instead of waiting for the result.</param>
    private protected void Order(string price, string answer, bool isQuick = false)
    {
        ShopRouter.OpenShop();
        game.Wait(0.5);
        game.Tap(price);
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the payment dialog");
        game.Wait(0.5);
        game.Tap(answer);
        game.Wait(isQuick ? 0 : 0.5);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
