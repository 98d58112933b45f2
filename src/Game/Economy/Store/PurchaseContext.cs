namespace Lexora.Purchases;

/// <summary>Where the player made a purchase.</summary>
public enum PurchaseContext
{
    Unknown,
    Shop,
    HolidayOffer,
}
