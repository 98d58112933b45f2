namespace Lexora.Configs;

/// <summary>
/// Settings of the ad grace periods. A duration of -1 is unlimited, and other durations below 1 disable the period.
/// </summary>
public sealed class AdGraceSettings : AbstractConfig
{
    /// <summary>Max duration in hours, so that date calculations don't overflow.</summary>
    private const int MaxHours = 100 * 365 * 24;

    /// <summary>Number of rewarded ads after which a period without ad breaks starts; negative to disable it.</summary>
    public int rVforAdBreakCount = 10;

    /// <summary>
    /// Number of rewarded ads after which a period without interstitials starts; negative to disable it.
    /// </summary>
    public int rVforInterstitialCount = 20;

    /// <summary>
    /// Only ads watched within this number of hours are counted. Values below 1 mean that all ads count.
    /// </summary>
    public int timeFrame = 24;

    /// <summary>Duration of the period without ad breaks, in seconds.</summary>
    public int adBreakGraceDuration = 7200;

    /// <summary>Duration of the period without interstitials, in minutes.</summary>
    public int adBreakInterstitialDuration = 7200;

    /// <summary>If greater than 0, a purchase starts a period without ad breaks.</summary>
    public int turnOffOnPurchase;

    /// <summary>Duration of the period after a purchase, in hours.</summary>
    public int turnOffOnPurchaseDuration = 24;

    public int RVforAdBreakCount => rVforAdBreakCount;

    public int RVforInterstitialCount => rVforInterstitialCount;

    public int TimeFrameHours => Math.Min(timeFrame, MaxHours);

    public int AdBreakGraceDurationSeconds => adBreakGraceDuration;

    public int AdBreakInterstitialDurationMinutes => adBreakInterstitialDuration;

    public bool TurnOffOnPurchase => turnOffOnPurchase > 0;

    public int TurnOffOnPurchaseDurationHours => Math.Min(turnOffOnPurchaseDuration, MaxHours);
}
