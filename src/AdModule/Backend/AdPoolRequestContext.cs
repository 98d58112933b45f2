using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Purchases and shown ads that haven't been reported to the backend yet, and the settings to request from it. They are
/// removed when the backend has responded.
/// </summary>
internal sealed class AdPoolRequestContext
{
    private readonly FieldMask requestedFields = new();

    public List<PurchaseRecord> Purchases { get; } = [];

    /// <summary>The ads that the module has selected to show, grouped by the type of their ad unit.</summary>
    public IReadOnlyDictionary<AdUnitType, List<AdCacheEntry>> ShownAds { get; } =
        new Dictionary<AdUnitType, List<AdCacheEntry>> { [AdUnitType.Interstitial] = [], [AdUnitType.Rewarded] = [] };

    public void AddPurchase(PurchaseRecord purchase) => Purchases.Add(purchase);

    /// <summary>
    /// Adds settings to request from the backend. Returns all settings that were requested since its last response.
    /// </summary>
    public FieldMask MergeFieldMask(IEnumerable<string> paths)
    {
        requestedFields.Paths.Add(paths.Except(requestedFields.Paths).ToList());
        return requestedFields.Clone();
    }

    /// <summary>
    /// Removes the data of a request that the backend has answered. Data that was added since the request was created
    /// is sent with the next one.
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
