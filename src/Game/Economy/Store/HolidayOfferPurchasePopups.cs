namespace Lexora.Shop;

/// <summary>Confirms the purchase of the holiday offer.</summary>
public sealed class HolidayOfferPurchaseSuccessPopup : PurchaseSuccessPopup
{
    public static new SceneObject Build() => Build(new HolidayOfferPurchaseSuccessPopup());
}

/// <summary>Tells the player that buying the holiday offer failed.</summary>
public sealed class HolidayOfferPurchaseFailPopup : PurchaseFailedPopup
{
    protected override float CloseDelay => Offers.AutoPopupCloseDelay;

    public static new SceneObject Build() => Build(new HolidayOfferPurchaseFailPopup());
}
