namespace Lexora.Shop;

/// <summary>Tells that a purchase has come to nothing. It goes by itself.</summary>
public class PurchaseFailedPopup : PopUp
{
    private const float CloseDelay = 1.5f;

    private readonly SceneObject goods = PurchasedGoods.Row();

    protected PurchaseFailedPopup() { }

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build() => Build(new PurchaseFailedPopup());

    public void Initialize(IPurchasableItem purchasableItem)
    {
        UpdateUI(purchasableItem);
        Tween.Delay(Math.Min(CloseDelay, Offers.AutoPopupCloseDelay), Close, this);
    }

    /// <remarks>As a rule the player has changed their mind, and has done nothing wrong.</remarks>
    protected static SceneObject Build(PurchaseFailedPopup popUp) =>
        popUp.BuildTree(Card.Notice(Emblem.Build("bag", Palette.Ice), LocallyKeys.PURCHASE_FAILED, popUp.goods));

    protected virtual void UpdateUI(IPurchasableItem purchasableItem) =>
        PurchasedGoods.Show(goods, purchasableItem, isFaint: true);
}
