namespace EmberwickGames.Ads.Internal;

/// <summary>The game's settings for loading one type of full-screen ads.</summary>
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

    /// <summary>
    /// Seconds from the initialization of the ad network to the first load. Only used by loading strategy v2.6.
    /// </summary>
    public int InitialDelay { get; }

    /// <summary>Seconds between two checks whether a loaded ad has expired.</summary>
    public int RecacheInterval { get; }

    /// <summary>Maximum number of simultaneous loads.</summary>
    public int Concurrency { get; }

    /// <summary>The ad unit for which partner bids are requested. This is the last one in the settings.</summary>
    public string? PreBidAdUnitId => AdUnitIds.LastOrDefault();

    /// <summary>
    /// Returns a valid interval between two checks of a loaded ad, in seconds. 0 selects the default. The minimum is 1,
    /// because shorter intervals would cause continuous checks.
    /// </summary>
    public static int NormalizeRecacheInterval(int seconds) =>
        seconds == 0 ? DefaultRecacheInterval : Math.Max(1, seconds);

    /// <summary>Seconds to wait after a failed load. The last delay applies to all further failures.</summary>
    /// <param name="failures">Number of failed loads before this one.</param>
    public static int GetRetryDelay(IReadOnlyList<int> delays, int failures) =>
        Math.Max(1, delays[Math.Min(failures, delays.Count - 1)]);

    public int[] GetRetryTimeouts(string adUnitId) =>
        retryTimeouts.GetValueOrDefault(adUnitId) is { Length: > 0 } timeouts ? timeouts : DefaultRetryTimeouts;
}
