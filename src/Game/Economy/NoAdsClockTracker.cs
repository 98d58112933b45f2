namespace Lexora.Shop;

/// <summary>
/// What this device knows of its clock, so that a wrong one neither takes nor brings time without adverts. All moments are seconds since
/// 1970.
/// </summary>
public sealed class NoAdsClockTracker
{
    /// <summary>Clocks of two devices differ by so much, and are still right.</summary>
    private const long Tolerance = 600;

    /// <summary>When the clock was last looked at, and the latest moment that any device has told of.</summary>
    public long seen;
    public long latest;

    /// <summary>How far the clock lies behind, at least; 0 while it may be right.</summary>
    public long behind;

    /// <summary>What was handed over here while it did.</summary>
    public List<string> doubtful = [];

    /// <summary>What was handed over here since the clock was last set, as far as this device has noticed.</summary>
    public List<string> recent = [];

    /// <summary>When that began by this clock which lies ahead of it.</summary>
    public Dictionary<string, long> begun = [];

    /// <summary>By how much the clock was last set back, and what <see cref="begun"/> was until then.</summary>
    public long setBack;
    public Dictionary<string, long> former = [];

    /// <summary>Another device was in use at this moment by its clock.</summary>
    public void RecordRemoteTime(DateTime moment) => latest = Math.Max(latest, ToUnixSeconds(moment));

    /// <summary>Notes a time without adverts that the player gets now.</summary>
    public void Add(GameStatistics game, string order, TimeSpan time, DateTime utcNow)
    {
        UpdateNoAdsTime(game, utcNow);
        Ledger.Add(game.noAdsBought, order, (long)time.TotalSeconds);
        game.noAdsBegun[order] = seen;
        recent.Add(order);
        if (behind > 0)
        {
            doubtful.Add(order);
        }

        UpdateNoAdsTime(game, utcNow);
    }

    /// <summary>The clock was set while the game was open. No time has passed by that, but it may have been behind without a sign of it.</summary>
    public void HandleClockChange(GameStatistics game, DateTime utcBefore, DateTime utcNow)
    {
        UpdateNoAdsTime(game, utcBefore);
        var step = ToUnixSeconds(utcNow) - seen;
        if (step > Tolerance)
        {
            // Each order follows once, so that nobody gets days without end by setting the clock.
            foreach (var order in recent.Union(doubtful).Intersect(game.noAdsBegun.Keys))
            {
                game.noAdsBegun[order] += step;
            }

            recent.Clear();
            doubtful.Clear();

            // It has made up for all that it was behind, though another device's clock may be some minutes ahead of it.
            behind = latest - ToUnixSeconds(utcNow) <= Tolerance ? Math.Min(behind, step) : behind;
        }

        UpdateNoAdsTime(game, utcNow);
    }

    /// <summary>Sets the player's time without adverts as it is by this clock: one order after the other, and each in full.</summary>
    public void UpdateNoAdsTime(GameStatistics game, DateTime utcNow)
    {
        var now = ToUnixSeconds(utcNow);
        game.MigrateLegacyNoAds();
        TrackClock(game.noAdsBegun, now);
        var (start, end) = (0L, 0L);
        foreach (
            var (order, moment) in game
                .noAdsBegun.Select(order => (order.Key, GetStartSeconds(order)))
                .OrderBy(static order => order.Item2)
        )
        {
            start = moment > end ? moment : start;
            end = Math.Min(
                Math.Max(moment, end) + game.noAdsBought.GetValueOrDefault(order),
                ToUnixSeconds(DateTime.MaxValue)
            );
        }

        if ((start, end) != (ToUnixSeconds(game.NoAdsPurchasedTime), ToUnixSeconds(game.NoAdsEndTime)) && end > 0)
        {
            (game.NoAdsPurchasedTime, game.NoAdsEndTime) = (
                DateTime.UnixEpoch.AddSeconds(start),
                DateTime.UnixEpoch.AddSeconds(end)
            );
        }
    }

    private static long ToUnixSeconds(DateTime date) => Math.Max(0, (long)(date - DateTime.UnixEpoch).TotalSeconds);

    private long GetStartSeconds(KeyValuePair<string, long> order) => begun.GetValueOrDefault(order.Key, order.Value);

    private void TrackClock(Dictionary<string, long> orders, long now)
    {
        var step = now - seen;
        if (step < -Tolerance)
        {
            recent.Clear();
            (setBack, former) = (-step, new(begun));
        }

        if (behind > 0 && step >= behind)
        {
            // The clock has made up at once for what it was behind. What was handed over meanwhile was so later than it had said.
            foreach (var order in doubtful.Where(orders.ContainsKey))
            {
                orders[order] += step;
            }

            begun.Clear();
            doubtful.Clear();
            behind = setBack = 0;
        }
        else if (setBack > 0 && step >= setBack)
        {
            // So it has for the last time that it was set back, and was right before or ahead.
            foreach (var order in recent.Where(orders.ContainsKey))
            {
                orders[order] += step;
            }

            (begun, setBack) = (former, 0);
        }

        latest = Math.Max(latest, now);
        if (latest - now <= Tolerance)
        {
            behind = 0;
            doubtful.Clear();
        }
        else
        {
            behind = Math.Max(behind, latest - now);
        }

        // What lies ahead begins now. What had passed of it before the clock was set back stays over.
        foreach (var order in orders.Where(order => GetStartSeconds(order) > now))
        {
            begun[order.Key] = now - Math.Max(0, seen - GetStartSeconds(order));
        }

        seen = now;
    }
}
