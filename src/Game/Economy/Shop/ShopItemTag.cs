namespace Lexora.Configs;

/// <summary>The tag on a shop item, for example "Popular".</summary>
public enum ShopItemTag
{
    None,
    Popular,
    BestValue,
    BestValue_Blue,
    BestValue_Red,
    WowOffer,
}
