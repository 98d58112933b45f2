namespace EmberwickGames.Ads.Internal;

/// <summary>How the ad units of one full-screen kind are loaded, by the game's settings.</summary>
internal sealed class AdFormatLoadingConfig
{
    private const int DefaultRecacheInterval = 60;
    private static readonly int[] DefaultRetryTimeouts = [60];

    private readonly IReadOnlyDictionary<string, int[]> retryTimeouts;

    public AdFormatLoadingConfig(IEnumerable<string> adUnitIds, AdSettings.FormatSettings settings)
    {
        AdUnitIds = [.. adUnitIds.Where(static id => !string.IsNullOrEmpty(id)).Distinct()];
        InitialDelay = Math.Max(0, settings.AdLoadingAfterInitializationDelayInSec);
        RecacheInterval = NormalizeRecacheInterval(settings.AdRecacheTimeoutInSec);
        Concurrency = Math.Max(1, settings.MaxConcurrentAdLoadingRequests);
        retryTimeouts = settings.AdLoadingRetryTimeoutsInSec ?? new Dictionary<string, int[]>();
    }

    public string[] AdUnitIds { get; }

    /// <summary>Seconds from the network's start to the first load.</summary>
    public int InitialDelay { get; }

    /// <summary>Seconds from one look at a loaded advert to the next.</summary>
    public int RecacheInterval { get; }

    /// <summary>Loads that may run at one time.</summary>
    public int Concurrency { get; }

    /// <summary>The last one also takes the partner's bids.</summary>
    public string? PreBidAdUnitId => AdUnitIds.LastOrDefault();

    /// <summary>Numbers from outside: none says nothing, and less than a second would never rest.</summary>
    public static int NormalizeRecacheInterval(int seconds) =>
        seconds == 0 ? DefaultRecacheInterval : Math.Max(1, seconds);

    /// <summary>Seconds to wait after a failed load; the last number counts for all further ones.</summary>
    /// <param name="failures">Those before.</param>
    public static int GetRetryDelay(IReadOnlyList<int> delays, int failures) =>
        Math.Max(1, delays[Math.Min(failures, delays.Count - 1)]);

    public int[] GetRetryTimeouts(string adUnitId) =>
        retryTimeouts.GetValueOrDefault(adUnitId) is { Length: > 0 } timeouts ? timeouts : DefaultRetryTimeouts;
}
