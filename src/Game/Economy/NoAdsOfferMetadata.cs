namespace Lexora.Configs;

/// <summary>Settings of the offer that adds bonus days when players buy ad-free time again.</summary>
public sealed class NoAdsOfferMetadata
{
    [Unused]
    public string noAdsBundleKey = "";

    /// <summary>Seconds until the popup with the result of a purchase closes by itself.</summary>
    public float AutoPopupCloseDelay;

    /// <summary>Seconds from the end of the purchased ad-free time to the end of the offer.</summary>
    public float NoAdsOfferDuration;

    public int NoAdsBonusDays;
}
