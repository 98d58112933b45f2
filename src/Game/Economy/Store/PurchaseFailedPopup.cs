namespace Lexora.Shop;

/// <summary>Tells the player that a purchase failed. Closes by itself.</summary>
public class PurchaseFailedPopup : PopUp
{
    /// <summary>Max seconds until the popup closes.</summary>
    private const float CloseDelay = 1.5f;

    private readonly SceneObject goods = PurchasedGoods.BuildRow();

    protected PurchaseFailedPopup() { }

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build() => Build(new PurchaseFailedPopup());

    public void Initialize(IPurchasableItem purchasableItem)
    {
        UpdateUI(purchasableItem);
        Tween.Delay(Math.Min(CloseDelay, Offers.AutoPopupCloseDelay), Close, this);
    }

    /// <remarks>
    /// Most players see this because they canceled the purchase, so the popup must not look like an error.
    /// </remarks>
    protected static SceneObject Build(PurchaseFailedPopup popUp) =>
        popUp.BuildTree(Card.Notice(Emblem.Build("bag", Palette.Ice), LocallyKeys.PURCHASE_FAILED, popUp.goods));

    protected virtual void UpdateUI(IPurchasableItem purchasableItem) =>
        PurchasedGoods.Show(goods, purchasableItem, isFaint: true);
}
