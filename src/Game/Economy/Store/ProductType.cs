namespace Vex.Purchaser;

/// <summary>
/// Types of products, which determine how often a product can be bought and whether the player keeps it.
/// </summary>
public enum ProductType
{
    Consumable,
    NonConsumable,
    Subscription,
    Unknown,
}
