namespace EmberwickGames.Ads;

/// <summary>
/// What the module stands on. A game hands it over before it asks for the module, and takes it away when it ends: the module
/// lives as long as that.
/// </summary>
public sealed class AdModulePlatform
{
    /// <summary>Setting another one, or none, ends the module that stood on the last.</summary>
    public static AdModulePlatform? Current
    {
        get;
        set
        {
            EntryPoint.Close();
            field = value;
        }
    }

    /// <summary>One that always answers and never throws, as the partner for offers.</summary>
    public required IMediationSdk Network { get; init; }

    /// <inheritdoc cref="Network"/>
    public required IPreBidSdk PreBids { get; init; }

    public required IAdQualitySdk AdQuality { get; init; }

    public required AnalyticsPlatforms Analytics { get; init; }

    /// <summary>Whether the player lets the backend's data hub know anything.</summary>
    public required Func<bool> IsCaptureAllowed { get; init; }

    /// <summary>The name by which systems and shops know the game.</summary>
    public required string PackageName { get; init; }

    public ICrashReporter? CrashReporter { get; init; }

    /// <summary>Scheme and host of the advertising backend, without a slash at the end.</summary>
    public required string ApiHost { get; init; }

    /// <summary>The same for what players don't see yet.</summary>
    public required string PreviewHost { get; init; }

    /// <summary>16 characters that the advertising backend knows too. A secret.</summary>
    public required string PayloadKeySalt { get; init; }

    /// <summary>15 characters by which lines of the log are scrambled. A secret.</summary>
    public string LogScramblingKey { get; init; } = "";
}
