namespace Lexora.Configs;

/// <summary>A row of the remote shop table.</summary>
public sealed class ShopCollectionItem
{
    /// <summary>Unused.</summary>
    public string bundleKey = "";

    public string bundleName = "";

    /// <summary>Unused.</summary>
    public int flag;

    /// <summary>Unused.</summary>
    public int group;

    public int hint;
    public int coin;
    public bool isActive;

    /// <summary>Unused.</summary>
    public int noAds;

    public int noAdsDays;
    public string placeName = "";
    public string priceInUSD = "";

    /// <summary>Unused.</summary>
    public int priority;

    public string productId = "";
    public string productType = "";
    public string tag = "";
}
