namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>Whether the client or the server made a decision. The numbers are sent to analytics.</summary>
internal enum SourceType
{
    Client = 32,
    Server = 33,
}

/// <summary>Whether the client or the server configured and selected the ad of an ad unit.</summary>
internal sealed class AdRequestFlowInfo
{
    /// <summary>Whether the client or the server last selected this unit's ad; null if neither has.</summary>
    public SourceType? SelectionSource;

    /// <summary>Bid floor of the last load in the backend's unit; null if there was none.</summary>
    public double? ReportedBidFloor;

    public SourceType GetSourceType() => ReportedBidFloor == null ? SourceType.Client : SourceType.Server;

    public EventParameters ToParameters() =>
        new()
        {
            EventParameters.Optional("flow_s", SelectionSource == null ? null : (int)SelectionSource),
            { "flow", (int)GetSourceType() },
        };
}
