using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>What waits to be reported. It stays until the backend has answered a request that told of it.</summary>
internal sealed class AdPoolRequestContext
{
    private readonly FieldMask requestedFields = new();

    public List<PurchaseRecord> Purchases { get; } = [];

    /// <summary>The adverts picked for showing, by the kind as which they were loaded.</summary>
    public IReadOnlyDictionary<AdUnitType, List<AdCacheEntry>> ShownAds { get; } =
        new Dictionary<AdUnitType, List<AdCacheEntry>> { [AdUnitType.Interstitial] = [], [AdUnitType.Rewarded] = [] };

    public void AddPurchase(PurchaseRecord purchase) => Purchases.Add(purchase);

    /// <summary>All parts of the answer that are still asked for, with these.</summary>
    public FieldMask MergeFieldMask(IEnumerable<string> paths)
    {
        requestedFields.Paths.Add(paths.Except(requestedFields.Paths).ToList());
        return requestedFields.Clone();
    }

    /// <summary>Forgets what this request has told. What came while it was under way waits for the next one.</summary>
    public void ClearAfterResponse(AdPoolRequestEnvelope answered)
    {
        foreach (var report in answered.Payload.AdTypeCaches)
        {
            ShownAds[AdTypeConverter.ToAdUnitType(report.AdType)].RemoveAll(report.ShownAds.Contains);
        }

        Purchases.RemoveAll(answered.Payload.Purchases.Contains);
        foreach (var path in answered.FieldMask.Paths)
        {
            requestedFields.Paths.Remove(path);
        }
    }
}
