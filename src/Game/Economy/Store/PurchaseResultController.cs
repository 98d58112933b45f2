/*
 * Logs the outcome of a purchase, then opens the matching popup and hands it the item; success and
 * failure follow the same path and keep no state between calls.
 */
namespace Lexora.Purchases;

/// <summary>Shows the player the result of a purchase.</summary>
public static class PurchaseResultController
{
    public static void ShowSuccess(IPurchasableItem item, PurchaseContext context)
    {
        // Only HolidayOffer selects the holiday wording and popup; any other context, including
        // Unknown, is treated as the shop.
        var isHoliday = context == PurchaseContext.HolidayOffer;
        Log.Info($"{(isHoliday ? "Holiday offer" : "Shop")} purchase successful for item: {item.Name}");
        // If this is not a PurchaseSuccessPopup, the cast below gives null and Initialize is
        // skipped.
        var popUp = PopUpsManager.ShowPopUp(
            isHoliday ? PopUpType.HolidayOfferPurchaseSuccess : PopUpType.PurchaseSuccess
        );
        (popUp as PurchaseSuccessPopup)?.Initialize(item);
    }

    public static void ShowFailure(IPurchasableItem item, PurchaseContext context)
    {
        var isHoliday = context == PurchaseContext.HolidayOffer;
        Log.Info($"{(isHoliday ? "Holiday offer" : "Shop")} purchase failed for item: {item.Name}");
        var popUp = PopUpsManager.ShowPopUp(isHoliday ? PopUpType.HolidayOfferPurchaseFail : PopUpType.PurchaseFail);
        (popUp as PurchaseFailedPopup)?.Initialize(item);
    }
}
