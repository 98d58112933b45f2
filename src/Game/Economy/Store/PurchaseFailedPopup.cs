namespace Lexora.Shop;

/// <summary>Tells that a purchase has come to nothing. It goes by itself.</summary>
public class PurchaseFailedPopup : PopUp
{
    private const float Stay = 1.5f;

    private readonly SceneObject goods = PurchasedGoods.Row();

    protected PurchaseFailedPopup()
    {
    }

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build() => Build(new PurchaseFailedPopup());

    public void Initialize(IPurchasableItem purchasableItem)
    {
        UpdateUI(purchasableItem);
        Tween.Delay(Math.Min(Stay, Offers.AutoPopupCloseDelay), Close, this);
    }

    protected static SceneObject Build(PurchaseFailedPopup popUp) =>
        popUp.With(Card.Notice(Emblem.Build("refused", Glazes.Coral.Light), LocallyKeys.PURCHASE_FAILED, popUp.goods));

    protected virtual void UpdateUI(IPurchasableItem purchasableItem) => PurchasedGoods.Show(goods, purchasableItem, isFaint: true);
}
