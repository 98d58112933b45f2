namespace Lexora.Shop;

/// <summary>Origin of ad-free time.</summary>
public enum NoAdsType
{
    Purchased,
    Free,
}
