namespace Lexora.Game.Tests.Economy;

/// <summary>A whole game with its store, at the board of a level from which there are coins.</summary>
public abstract class ShopTest : IDisposable
{
    private protected readonly OwnFiles files = new();
    private protected PlayedGame game;

    protected ShopTest(string store = "")
    {
        files.LayOver(typeof(LocalStoreSettings), $$"""{ "delay": 0, "region": "US"{{store}} }""");
        game = Start();
    }

    private protected PlayedGame Start()
    {
        files.OpenValues();
        game = new();
        game.WaitFor(static () => Purchaser.Instance.AreProductsReady, "the store");
        if (PlayedGame.Level < 5)
        {
            game.Open(5);
        }

        return game;
    }

    /// <summary>Presses the price of a product in the shop, and then a button of the store's sheet.</summary>
    /// <param name="isQuick">Whether what follows begins at once.</param>
    private protected void Order(string price, string answer, bool isQuick = false)
    {
        ShopRouter.OpenShop();
        game.Wait(0.5);
        game.Tap(price);
        game.WaitFor(static () => PopUpsManager.IsOpen<PurchaseSheet>(), "the sheet");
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
