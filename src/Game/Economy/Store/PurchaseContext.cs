namespace Lexora.Purchases;

/// <summary>The part of the game in which the player made a purchase.</summary>
public enum PurchaseContext
{
    Unknown,
    Shop,
    HolidayOffer,
}
