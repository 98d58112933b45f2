namespace Lexora.Shop;

/// <summary>What a wrong clock hides of the player's time without adverts, until it is right again. All moments are seconds since 1970.</summary>
public sealed class NoAdsMemory
{
    private const int Most = 9;

    /// <summary>Times that were over when the next one began, the latest last. If the clock was ahead then, they aren't.</summary>
    public List<NoAdsSpan> over = [];

    /// <summary>When the present time had begun before it was moved back, for a clock that may have been behind; else 0.</summary>
    public long firstStart;

    /// <summary>When the clock was last looked at since then.</summary>
    public long seen;

    /// <summary>Remembers a time that is over by the clock.</summary>
    public void Keep(NoAdsSpan span)
    {
        if (span.end > span.start)
        {
            over = [.. over.Append(span).TakeLast(Most)];
        }
    }

    /// <summary>The present time as it is by this clock. One that has not begun yet begins now, and is whole.</summary>
    public NoAdsSpan SetRight(NoAdsSpan span, long now)
    {
        if (firstStart > 0 && now - seen >= firstStart - span.start)
        {
            // The clock has made up at once for what it was behind.
            span = span.MovedTo(firstStart);
        }

        while (span.start > now && over.Count > 0)
        {
            var before = over[^1];
            over.RemoveAt(over.Count - 1);
            span = before.end > now ? new() { start = before.start, end = before.end + span.end - span.start } : span.MovedTo(now);
        }

        if (span.start > now)
        {
            firstStart = Math.Max(firstStart, span.start);
            span = span.MovedTo(now);
        }

        (firstStart, seen) = firstStart > now ? (firstStart, now) : (0, 0);
        return span;
    }
}

/// <summary>A time without adverts.</summary>
public sealed class NoAdsSpan
{
    public long start;
    public long end;

    public NoAdsSpan MovedTo(long newStart) => new() { start = newStart, end = newStart + end - start };
}
