namespace Lexora.Shop;

/// <summary>Tells the player that a purchase failed. Closes by itself.</summary>
public class PurchaseFailedPopup : PopUp
{
    private readonly SceneObject goods = PurchasedGoods.BuildRow();

    protected PurchaseFailedPopup() { }

    /// <summary>Seconds until the popup closes.</summary>
    protected virtual float CloseDelay => Math.Min(1.5f, Offers.AutoPopupCloseDelay);

    protected OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build() => Build(new PurchaseFailedPopup());

    public void Initialize(IPurchasableItem purchasableItem)
    {
        UpdateUI(purchasableItem);
        Tween.Delay(CloseDelay, Close, this);
    }

    /// <remarks>
    /// Most players see this because they canceled the purchase, so the popup must not look like an error.
    /// </remarks>
    protected static SceneObject Build(PurchaseFailedPopup popUp) =>
        popUp.BuildTree(Card.Notice(Emblem.Build("bag", Palette.Ice), LocallyKeys.PURCHASE_FAILED, popUp.goods));

    protected virtual void UpdateUI(IPurchasableItem purchasableItem) =>
        PurchasedGoods.Show(goods, purchasableItem, isFaint: true);
}
