namespace Lexora.Configs;

/// <summary>A row of the remote shop table.</summary>
public sealed class ShopCollectionItem
{
    [Unused]
    public string bundleKey = "";

    public string bundleName = "";

    [Unused]
    public int flag;

    [Unused]
    public int group;

    public int hint;
    public int coin;
    public bool isActive;

    [Unused]
    public int noAds;

    public int noAdsDays;
    public string placeName = "";
    public string priceInUSD = "";

    [Unused]
    public int priority;

    public string productId = "";
    public string productType = "";
    public string tag = "";
}
