namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Whether the ad module (client) or the ad backend (server) decided which ad to load or show. The numbers are sent to
/// analytics.
/// </summary>
internal enum SourceType
{
    Client = 32,
    Server = 33,
}

/// <summary>
/// Analytics data about an ad: whether the backend has set its bid floor, and whether the module or the backend
/// selected it.
/// </summary>
internal sealed class AdRequestFlowInfo
{
    /// <summary>
    /// Whether the module or the backend last selected an ad of this ad unit; null if none was selected yet. After each
    /// load, the ad with the highest revenue also counts as selected by the module.
    /// </summary>
    public SourceType? SelectionSource;

    /// <summary>
    /// Bid floor of the last load as reported to analytics, which is a multiple of the real one; null if the backend
    /// has sent none.
    /// </summary>
    public double? ReportedBidFloor;

    /// <summary>Returns whether the backend has set the bid floor of the last load.</summary>
    public SourceType GetSourceType() => ReportedBidFloor == null ? SourceType.Client : SourceType.Server;

    public EventParameters ToParameters() =>
        new()
        {
            EventParameters.Optional("flow_s", SelectionSource == null ? null : (int)SelectionSource),
            { "flow", (int)GetSourceType() },
        };
}
