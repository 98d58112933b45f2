namespace Lexora.Services;

/// <summary>So many adverts can be watched for something, and no more until some time after the last of them.</summary>
public abstract class AdAllowance
{
    public abstract int MaxAds { get; }

    /// <summary>As the player's save has it: below 0 as long as there were none yet.</summary>
    public abstract int Left { get; protected set; }

    /// <summary>Minutes from the last one until there are new ones.</summary>
    protected abstract int ResetMinutes { get; }

    /// <summary>When the last one was watched.</summary>
    protected abstract DateTime UsedUpAt { get; set; }

    protected abstract DateTime UtcNow { get; }

    /// <summary>Looked at whenever the adverts are offered.</summary>
    public void Refill()
    {
        if (Left < 0 || (Left == 0 && (UtcNow - UsedUpAt).Duration() > TimeSpan.FromMinutes(ResetMinutes)))
        {
            Left = Math.Max(0, MaxAds);
        }
        else if (Left == 0 && UsedUpAt > UtcNow)
        {
            // The clock was ahead. Nobody waits longer for that.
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
