namespace Lexora.Services;

/// <summary>
/// Limits the number of ads that the player can watch for a reward. When all ads are used up, a cooldown starts, after
/// which they are available again.
/// </summary>
public abstract class AdAllowance
{
    public abstract int MaxAds { get; }

    /// <summary>
    /// Number of remaining ads. The saved value is negative until the first call of <see cref="Refill"/>.
    /// </summary>
    public abstract int Left { get; protected set; }

    /// <summary>Cooldown in minutes after the player has watched the last remaining ad.</summary>
    protected abstract int ResetMinutes { get; }

    /// <summary>Time (UTC) at which the last remaining ad was used.</summary>
    protected abstract DateTime UsedUpAt { get; set; }

    protected abstract DateTime UtcNow { get; }

    /// <summary>Makes all ads available again if the cooldown has ended. Call this before offering ads.</summary>
    public void Refill()
    {
        if (Left < 0 || (Left == 0 && (UtcNow - UsedUpAt).Duration() > TimeSpan.FromMinutes(ResetMinutes)))
        {
            Left = Math.Max(0, MaxAds);
        }
        else if (Left == 0 && UsedUpAt > UtcNow)
        {
            // The saved time of the last ad is in the future because the clock was wrong. Start the cooldown now.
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
