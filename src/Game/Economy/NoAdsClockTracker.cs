namespace Lexora.Shop;

/// <summary>Keeps the player's ad-free time correct while the clock of this device is wrong.</summary>
/// <remarks>
/// <para>
/// The save records when each purchase of ad-free time started and how long it lasts. Purchases run one after the
/// other, so the end of the ad-free time follows from these records, which all of the player's devices share. A wrong
/// clock records wrong starts: once the clock is corrected, days bought while it was slow seem to be over, and days
/// bought while it was fast seem to start in the future.
/// </para>
/// <para>
/// No device knows the correct time for sure. The tracker compares each reading of the clock with the previous one
/// instead:
/// </para>
/// <list type="bullet">
/// <item>
/// The clock was set back: it was fast before, or it is slow now. Purchases that seem to start in the future are moved
/// back with the clock, on this device only, so that the player keeps what is left of them.
/// </item>
/// <item>
/// The clock jumped forward by at least as much as it was slow: it has been corrected. The starts of purchases made
/// while it was slow are moved forward with it. For all other purchases, the recorded starts are used again.
/// </item>
/// <item>The clock moved forward in any other way: this counts as time that has passed.</item>
/// </list>
/// <para>
/// Gifts of ad-free time count as purchases. Times are Unix times in seconds. The field names are part of the save
/// format.
/// </para>
/// </remarks>
public sealed class NoAdsClockTracker
{
    /// <summary>Max difference in seconds between the clocks of two devices at which both count as correct.</summary>
    private const long Tolerance = 600;

    private static readonly long MaxEnd = ToUnixSeconds(new(SaveSanitizer.MaxYear, 1, 1));

    /// <summary>The last reading of the clock.</summary>
    public long seen;

    /// <summary>
    /// The latest time shown by the clock of any of the player's devices. It lies in the future if one of the clocks
    /// was fast.
    /// </summary>
    public long latest;

    /// <summary>Seconds by which the clock is slow compared with <see cref="latest"/>; 0 if it isn't.</summary>
    public long behind;

    /// <summary>
    /// Purchases made on this device while its clock was slow, so that their recorded start times are too early.
    /// </summary>
    public List<string> doubtful = [];

    /// <summary>Purchases made on this device since its clock was last set back.</summary>
    public List<string> recent = [];

    /// <summary>
    /// Corrected start times, by purchase. They replace recorded start times that lie in the future according to this
    /// device's clock.
    /// </summary>
    public Dictionary<string, long> begun = [];

    /// <summary>Seconds by which the clock was last set back; 0 once that has been corrected.</summary>
    public long setBack;

    /// <summary>
    /// Backup of <see cref="begun"/> from before the clock was last set back. Once the clock has been corrected, the
    /// start times are restored from this backup.
    /// </summary>
    public Dictionary<string, long> former = [];

    /// <summary>
    /// Backup of <see cref="begun"/> from before the clock last jumped forward and seemed to be correct again. If the
    /// clock is then set back, the jump may have been wrong, so the start times are restored from this backup.
    /// </summary>
    public Dictionary<string, long> beforeJump = [];

    /// <summary>Updates <see cref="latest"/> with the time of another device.</summary>
    public void RecordRemoteTime(DateTime time) => latest = Math.Max(latest, ToUnixSeconds(time));

    /// <summary>
    /// Adds purchased ad-free time. It starts now, or when the player's remaining ad-free time is over.
    /// </summary>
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

    /// <summary>
    /// Handles a change of the device's clock while the game is running. If the clock was set forward, the game knows
    /// that the skipped time hasn't really passed. The clock must therefore have been slow before.
    /// </summary>
    public void HandleClockChange(GameStatistics game, DateTime utcBefore, DateTime utcNow)
    {
        UpdateNoAdsTime(game, utcBefore);
        var now = ToUnixSeconds(utcNow);
        var change = now - seen;
        if (change > Tolerance)
        {
            MoveStarts(game, recent.Union(doubtful), change);

            // Move the start of each purchase only once. Otherwise, players could keep their ad-free time forever by
            // setting the clock forward again and again.
            recent.Clear();
            doubtful.Clear();
            if (latest - now <= Tolerance)
            {
                // The clock is correct now, so it can't have been slow by more than this change.
                behind = Math.Min(behind, change);
            }
        }

        UpdateNoAdsTime(game, utcNow);
    }

    /// <summary>
    /// Calculates the start and the end of the player's ad-free time according to the device's clock.
    /// </summary>
    public void UpdateNoAdsTime(GameStatistics game, DateTime utcNow)
    {
        var now = ToUnixSeconds(utcNow);
        game.MigrateLegacyNoAds();
        DetectClockChange(game, now);
        CompareWithLatestTime(now);
        StartFuturePurchases(game, now);
        seen = now;
        SetNoAdsPeriod(game);
    }

    private static long ToUnixSeconds(DateTime date) => Math.Max(0, (long)(date - DateTime.UnixEpoch).TotalSeconds);

    private static void MoveStarts(GameStatistics game, IEnumerable<string> purchases, long seconds)
    {
        foreach (var purchase in purchases.Where(game.noAdsBegun.ContainsKey))
        {
            game.noAdsBegun[purchase] += seconds;
        }
    }

    private void DetectClockChange(GameStatistics game, long now)
    {
        var change = now - seen;
        if (change < -Tolerance)
        {
            setBack = -change;
            former = new(begun);
            recent.Clear();
            RestoreStartsFromBeforeJump(game, now);
        }
        else if (behind > 0 && change >= behind)
        {
            // The clock was slow, and this jump has corrected it. Purchases made while it was slow have start times
            // that are too early, so move these forward by the size of the jump.
            MoveStarts(game, doubtful, change);
            doubtful.Clear();
            beforeJump = begun;
            begun = [];
            behind = 0;
            setBack = 0;
        }
        else if (setBack > 0 && change >= setBack)
        {
            // The clock was set back earlier and has now jumped forward by at least as much, so it is probably correct
            // again. Restore the start times from before it was set back. Don't wait until the clock reaches the latest
            // known time, because that time can come from a clock that was fast.
            MoveStarts(game, recent, change);
            begun = former;
            former = [];
            setBack = 0;
        }
    }

    /// <summary>
    /// Handles a clock that was set forward and is now set back. It may have been wrong only in between. Purchases
    /// whose recorded start now lies in the future therefore get back their start times from before the clock was set
    /// forward. Otherwise, the jump would count as elapsed time and use up these purchases.
    /// </summary>
    private void RestoreStartsFromBeforeJump(GameStatistics game, long now)
    {
        foreach (var (purchase, start) in beforeJump)
        {
            if (start <= now && game.noAdsBegun.GetValueOrDefault(purchase) > now)
            {
                begun[purchase] = start;
            }
        }

        beforeJump.Clear();
    }

    private void CompareWithLatestTime(long now)
    {
        latest = Math.Max(latest, now);
        if (latest - now > Tolerance)
        {
            behind = Math.Max(behind, latest - now);
        }
        else
        {
            behind = 0;
            doubtful.Clear();
        }
    }

    /// <summary>
    /// Corrects purchases that seem to start in the future. Their new start is the current time, minus the part of the
    /// purchase that the player has already used.
    /// </summary>
    private void StartFuturePurchases(GameStatistics game, long now)
    {
        foreach (var purchase in game.noAdsBegun.Keys)
        {
            var start = GetStart(game, purchase);
            if (start > now)
            {
                var elapsed = Math.Max(0, seen - start);
                begun[purchase] = now - elapsed;
            }
        }
    }

    private void SetNoAdsPeriod(GameStatistics game)
    {
        var periodStart = 0L;
        var periodEnd = 0L;
        foreach (var purchase in game.noAdsBegun.Keys.OrderBy(purchase => GetStart(game, purchase)))
        {
            var start = GetStart(game, purchase);
            if (start > periodEnd)
            {
                periodStart = start;
                periodEnd = start;
            }

            periodEnd = Math.Min(periodEnd + game.noAdsBought.GetValueOrDefault(purchase), MaxEnd);
        }

        var isUnchanged =
            periodStart == ToUnixSeconds(game.NoAdsPurchasedTime) && periodEnd == ToUnixSeconds(game.NoAdsEndTime);
        if (periodEnd > 0 && !isUnchanged)
        {
            game.NoAdsPurchasedTime = DateTime.UnixEpoch.AddSeconds(periodStart);
            game.NoAdsEndTime = DateTime.UnixEpoch.AddSeconds(periodEnd);
        }
    }

    private long GetStart(GameStatistics game, string purchase) =>
        begun.GetValueOrDefault(purchase, game.noAdsBegun[purchase]);
}
