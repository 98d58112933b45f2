namespace Lexora.Shop;

/// <summary>How the player got ad-free time.</summary>
public enum NoAdsType
{
    Purchased,
    Free,
}
