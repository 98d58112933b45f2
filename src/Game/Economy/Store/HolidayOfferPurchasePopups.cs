namespace Lexora.Shop;

/// <summary>Thanks for buying the holiday offer.</summary>
public sealed class HolidayOfferPurchaseSuccessPopup : PurchaseSuccessPopup
{
    public static new SceneObject Build() => Build(new HolidayOfferPurchaseSuccessPopup());
}

/// <summary>Tells that the holiday offer could not be bought.</summary>
public sealed class HolidayOfferPurchaseFailPopup : PurchaseFailedPopup
{
    public static new SceneObject Build() => Build(new HolidayOfferPurchaseFailPopup());
}
