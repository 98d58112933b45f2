namespace Lexora.Configs;

/// <summary>Behavior of the local store. Developers can override it in LocalStoreSettings.local.json.</summary>
public sealed class LocalStoreSettings : AbstractConfig
{
    /// <summary>
    /// Two-letter country code, which determines currency and prices. Empty for the region of the system.
    /// </summary>
    public string region = "";

    /// <summary>Seconds until the store responds to a request.</summary>
    public float delay = 0.2f;

    /// <summary>Seconds until a deferred payment is made.</summary>
    public float laterDelay = 60;

    /// <summary>Whether connecting to the store fails.</summary>
    public bool isOff;

    /// <summary>Reason for which every purchase fails. Null if purchases succeed.</summary>
    public PurchaseFailureReason? failure;

    public LocalStoreSettings() => _IsRemote = false;

    public string Region => region.Length > 0 ? region : RegionInfo.CurrentRegion.TwoLetterISORegionName;
}
