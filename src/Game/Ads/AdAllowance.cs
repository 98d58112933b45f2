namespace Lexora.Services;

/// <summary>
/// Limits the number of ads that can be watched for a reward. The limit is reset some time after the last ad.
/// </summary>
public abstract class AdAllowance
{
    public abstract int MaxAds { get; }

    /// <summary>Number of remaining ads. The saved value is negative until the first use.</summary>
    public abstract int Left { get; protected set; }

    /// <summary>Minutes after the last ad until the limit is reset.</summary>
    protected abstract int ResetMinutes { get; }

    /// <summary>Time (UTC) at which the last remaining ad was used.</summary>
    protected abstract DateTime UsedUpAt { get; set; }

    protected abstract DateTime UtcNow { get; }

    /// <summary>Resets the limit if enough time has passed. Call this before offering ads.</summary>
    public void Refill()
    {
        if (Left < 0 || (Left == 0 && (UtcNow - UsedUpAt).Duration() > TimeSpan.FromMinutes(ResetMinutes)))
        {
            Left = Math.Max(0, MaxAds);
        }
        else if (Left == 0 && UsedUpAt > UtcNow)
        {
            // The last ad lies in the future because the clock was wrong. Start the waiting time now.
            UsedUpAt = UtcNow;
        }
    }

    public void Use()
    {
        Left = Math.Max(0, Left - 1);
        if (Left == 0)
        {
            UsedUpAt = UtcNow;
        }
    }
}
