namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Whether the game or the ad backend decided which ad to load or show. The numbers are sent to analytics.
/// </summary>
internal enum SourceType
{
    Client = 32,
    Server = 33,
}

/// <summary>
/// Analytics data about an ad: whether the game or the ad backend configured its ad unit, and which of them selected
/// it.
/// </summary>
internal sealed class AdRequestFlowInfo
{
    /// <summary>
    /// Whether the game or the backend last selected an ad of this ad unit; null if none was selected yet.
    /// </summary>
    public SourceType? SelectionSource;

    /// <summary>Bid floor of the last load, converted to the backend's unit; null if there was none.</summary>
    public double? ReportedBidFloor;

    public SourceType GetSourceType() => ReportedBidFloor == null ? SourceType.Client : SourceType.Server;

    public EventParameters ToParameters() =>
        new()
        {
            EventParameters.Optional("flow_s", SelectionSource == null ? null : (int)SelectionSource),
            { "flow", (int)GetSourceType() },
        };
}
