namespace EmberwickGames.Ads;

/// <summary>
/// The external services that the module uses. The game sets it before it uses the module, and removes it when it
/// closes. The module exists only in between.
/// </summary>
public sealed class AdModulePlatform
{
    /// <summary>Setting another value disposes the module that used the previous one.</summary>
    public static AdModulePlatform? Current
    {
        get;
        set
        {
            EntryPoint.Close();
            field = value;
        }
    }

    /// <summary>Must always respond and never throw. The same applies to <see cref="PreBids"/>.</summary>
    public required IMediationSdk Network { get; init; }

    /// <inheritdoc cref="Network"/>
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

    /// <summary>The same for unreleased settings.</summary>
    public required string PreviewHost { get; init; }

    /// <summary>A secret of 16 characters that is shared with the ad backend.</summary>
    public required string PayloadKeySalt { get; init; }

    /// <summary>A secret of 15 characters with which log lines are encoded.</summary>
    public string LogScramblingKey { get; init; } = "";
}
