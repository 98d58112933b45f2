namespace Lexora.Configs;

/// <summary>How long players who have watched many adverts, or bought something, are left in peace. A length of -1 has no end, one below 1 is off.</summary>
public sealed class AdGraceSettings : AbstractConfig
{
    /// <summary>Hours. No date can be reckoned with many more.</summary>
    private const int MaxHours = 100 * 365 * 24;

    /// <summary>Adverts watched for a reward that bring a time without ad breaks; below 0 is never.</summary>
    public int rVforAdBreakCount = 10;

    /// <summary>The same for a time without any adverts that nobody asked for.</summary>
    public int rVforInterstitialCount = 20;

    /// <summary>Hours in which they are counted; below 1 all count.</summary>
    public int timeFrame = 24;

    /// <summary>Seconds without ad breaks.</summary>
    public int adBreakGraceDuration = 7200;

    /// <summary>Minutes without adverts.</summary>
    public int adBreakInterstitialDuration = 7200;

    /// <summary>Above 0, a purchase brings a time without ad breaks.</summary>
    public int turnOffOnPurchase;

    /// <summary>Hours of it.</summary>
    public int turnOffOnPurchaseDuration = 24;

    public int RVforAdBreakCount => rVforAdBreakCount;

    public int RVforInterstitialCount => rVforInterstitialCount;

    public int TimeFrameHours => Math.Min(timeFrame, MaxHours);

    public int AdBreakGraceDurationSeconds => adBreakGraceDuration;

    public int AdBreakInterstitialDurationMinutes => adBreakInterstitialDuration;

    public bool TurnOffOnPurchase => turnOffOnPurchase > 0;

    public int TurnOffOnPurchaseDurationHours => Math.Min(turnOffOnPurchaseDuration, MaxHours);
}
