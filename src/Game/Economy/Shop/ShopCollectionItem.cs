namespace Lexora.Configs;

/// <summary>One line of the remote shop table.</summary>
public sealed class ShopCollectionItem
{
    /// <summary>Nobody reads it.</summary>
    public string bundleKey = "";

    public string bundleName = "";

    /// <summary>Nobody reads it.</summary>
    public int flag;

    /// <summary>Nobody reads it.</summary>
    public int group;

    public int hint;
    public int coin;
    public bool isActive;

    /// <summary>Nobody reads it.</summary>
    public int noAds;

    public int noAdsDays;
    public string placeName = "";
    public string priceInUSD = "";

    /// <summary>Nobody reads it.</summary>
    public int priority;

    public string productId = "";
    public string productType = "";
    public string tag = "";
}
