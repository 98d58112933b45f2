namespace Lexora.Shop;

/// <summary>How the player came by a time without adverts.</summary>
public enum NoAdsType
{
    Purchased,
    Free,
}
