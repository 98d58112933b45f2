namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>Who has decided on something, as analytics numbers them.</summary>
internal enum SourceType
{
    Client = 32,
    Server = 33,
}

/// <summary>How an ad unit came to be loaded and chosen.</summary>
internal sealed class AdRequestFlowInfo
{
    /// <summary>Who has last chosen its advert for a show; nobody yet when there is none.</summary>
    public SourceType? SelectionSource;

    /// <summary>The bid floor of the last load, as the backend wants to read it; none when it has set none.</summary>
    public double? ReportedBidFloor;

    public SourceType GetSourceType() => ReportedBidFloor == null ? SourceType.Client : SourceType.Server;

    public EventParameters ToParameters() =>
        new()
        {
            EventParameters.Optional("flow_s", SelectionSource == null ? null : (int)SelectionSource),
            { "flow", (int)GetSourceType() },
        };
}
