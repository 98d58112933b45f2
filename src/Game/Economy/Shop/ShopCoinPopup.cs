namespace Lexora.Shop;

/// <summary>The shop for players who have unlocked coins. It sells coins and ad-free days.</summary>
public sealed class ShopCoinPopup : ShopPopupBase
{
    private readonly SceneObject coinRow1 = ShopCoinSection.Build();
    private readonly SceneObject coinRow2 = ShopCoinSection.Build();
    private readonly SceneObject freeCoinsShopItem = FreeCoinsShopItem.Build();

    public static SceneObject Build()
    {
        var popUp = new ShopCoinPopup();
        return popUp.WithRows(
            Card.ExcludeFromLayout(Card.Text(LexoraKeys.COINS_DESC, middle: 170, lines: 1)),
            popUp.freeCoinsShopItem,
            popUp.coinRow1,
            popUp.coinRow2
        );
    }

    protected override void Refresh()
    {
        base.Refresh();
        freeCoinsShopItem.Active = FreeCoinsController.Instance.GetFreeCoinsAmount() > 0;
        var items = GetItemsOfKind(ShopRewardType.Coins);
        coinRow1.Get<ShopCoinSection>()!.Initialize(items, 0, PurchaseFailed, PurchaseSucceeded);
        coinRow2.Get<ShopCoinSection>()!.Initialize(items, 1, PurchaseFailed, PurchaseSucceeded);
    }

    protected override StoreOpenEventData CreateOpenEventData(string openSource)
    {
        var level = LevelManager.Instance.GetCurrentLevel(GameType.MainGame);
        return new(openSource, level?.levelNumber ?? 0, EventParameters.ToInvariantString(level?.levelId ?? 0));
    }
}
