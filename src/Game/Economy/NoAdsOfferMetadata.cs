namespace Lexora.Configs;

/// <summary>The terms of the offer to play without adverts.</summary>
public sealed class NoAdsOfferMetadata
{
    [Unused]
    public string noAdsBundleKey = "";

    /// <summary>Seconds.</summary>
    public float AutoPopupCloseDelay;

    /// <summary>Seconds.</summary>
    public float NoAdsOfferDuration;

    public int NoAdsBonusDays;
}
