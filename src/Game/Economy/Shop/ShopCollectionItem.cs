namespace Lexora.Configs;

/// <summary>One line of the remote shop table.</summary>
public sealed class ShopCollectionItem
{
    public string bundleKey = "";
    public string bundleName = "";
    public int flag;
    public int group;
    public int hint;
    public int coin;
    public bool isActive;
    public int noAds;
    public int noAdsDays;
    public string placeName = "";
    public string priceInUSD = "";
    public int priority;
    public string productId = "";
    public string productType = "";
    public string tag = "";
}
