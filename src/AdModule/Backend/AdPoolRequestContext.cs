using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Data that waits to be reported. It is kept until the backend has responded to a request that contains it.
/// </summary>
internal sealed class AdPoolRequestContext
{
    private readonly FieldMask requestedFields = new();

    public List<PurchaseRecord> Purchases { get; } = [];

    /// <summary>Ads selected for showing, by the type as which they were loaded.</summary>
    public IReadOnlyDictionary<AdUnitType, List<AdCacheEntry>> ShownAds { get; } =
        new Dictionary<AdUnitType, List<AdCacheEntry>> { [AdUnitType.Interstitial] = [], [AdUnitType.Rewarded] = [] };

    public void AddPurchase(PurchaseRecord purchase) => Purchases.Add(purchase);

    /// <summary>Adds fields to those requested from the backend, and returns all that are still missing.</summary>
    public FieldMask MergeFieldMask(IEnumerable<string> paths)
    {
        requestedFields.Paths.Add(paths.Except(requestedFields.Paths).ToList());
        return requestedFields.Clone();
    }

    /// <summary>
    /// Removes the data that this request has reported. Data that was added meanwhile is sent with the next request.
    /// </summary>
    public void ClearAfterResponse(AdPoolRequestEnvelope envelope)
    {
        foreach (var report in envelope.Payload.AdTypeCaches)
        {
            ShownAds[AdTypeConverter.ToAdUnitType(report.AdType)].RemoveAll(report.ShownAds.Contains);
        }

        Purchases.RemoveAll(envelope.Payload.Purchases.Contains);
        foreach (var path in envelope.FieldMask.Paths)
        {
            requestedFields.Paths.Remove(path);
        }
    }
}
