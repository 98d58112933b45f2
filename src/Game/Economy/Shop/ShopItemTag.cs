namespace Lexora.Configs;

/// <summary>The badge on a shop item.</summary>
public enum ShopItemTag
{
    None,
    Popular,
    BestValue,
    BestValue_Blue,
    BestValue_Red,
    WowOffer,
}
