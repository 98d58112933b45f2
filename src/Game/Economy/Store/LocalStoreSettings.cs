namespace Lexora.Configs;

/// <summary>How the store behaves on this machine. A developer has it otherwise in LocalStoreSettings.local.json.</summary>
public sealed class LocalStoreSettings : AbstractConfig
{
    /// <summary>Where the player lives, in two letters; empty for the machine's region.</summary>
    public string region = "";

    /// <summary>Seconds until the store answers.</summary>
    public float delay = 0.2f;

    /// <summary>Seconds until something is paid that was to be paid later.</summary>
    public float laterDelay = 60;

    /// <summary>The store can't be connected to.</summary>
    public bool isOff;

    /// <summary>Why every purchase fails; none when they don't.</summary>
    public PurchaseFailureReason? failure;

    public LocalStoreSettings() => _IsRemote = false;

    public string Region => region.Length > 0 ? region : RegionInfo.CurrentRegion.TwoLetterISORegionName;
}
