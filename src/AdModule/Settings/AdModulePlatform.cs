namespace EmberwickGames.Ads;

/// <summary>
/// The external services that the ad module uses. The game sets <see cref="Current"/> before it uses the module, and
/// resets it to null when the game closes.
/// </summary>
public sealed class AdModulePlatform
{
    /// <summary>
    /// The services provided by the game; null if there are none. Setting this property disposes the current module.
    /// </summary>
    public static AdModulePlatform? Current
    {
        get;
        set
        {
            EntryPoint.Close();
            field = value;
        }
    }

    /// <summary>The ad network. It must respond to every request and never throw.</summary>
    public required IMediationSdk Network { get; init; }

    /// <summary>The bidding partner. It must respond to every request and never throw.</summary>
    public required IPreBidSdk PreBids { get; init; }

    public required IAdQualitySdk AdQuality { get; init; }

    public required AnalyticsPlatforms Analytics { get; init; }

    /// <summary>Whether the player allows sending data to the backend's analytics service.</summary>
    public required Func<bool> IsCaptureAllowed { get; init; }

    /// <summary>Identifies the game in operating systems and app stores.</summary>
    public required string PackageName { get; init; }

    public ICrashReporter? CrashReporter { get; init; }

    /// <summary>Scheme and host of the ad backend, without a trailing slash.</summary>
    public required string ApiHost { get; init; }

    /// <summary>Scheme and host of the ad backend for unreleased settings, without a trailing slash.</summary>
    public required string PreviewHost { get; init; }

    /// <summary>A secret of 16 characters that is shared with the ad backend.</summary>
    public required string PayloadKeySalt { get; init; }

    /// <summary>A secret of 15 characters with which log lines are encoded; empty to write plain text.</summary>
    public string LogScramblingKey { get; init; } = "";
}
