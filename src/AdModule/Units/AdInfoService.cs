/*
 * Keeps one AdInfo per ad type, created up front, and one per type and ad unit, added at the first
 * Set. Setting or resetting an ad unit does the same to the entry of its type. Known entries are
 * refilled in place, so a caller that holds one sees later changes.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Stores information about the latest ad of each type and ad unit.</summary>
internal abstract class AdInfoService : IAdInfoService
{
    private readonly AdInfo[] last = [new(AdUnitType.Banner), new(AdUnitType.Interstitial), new(AdUnitType.Rewarded)];
    private readonly Dictionary<string, AdInfo> byAdUnit = [];

    public AdInfo? Get(AdUnitType type) => Array.Find(last, info => info.AdType == type);

    /// <summary>
    /// The key joins both values, such as "Banner abc", so one id under two types has separate
    /// entries. Null until the first Set.
    /// </summary>
    public AdInfo? Get(AdUnitType type, string adUnitId) => byAdUnit.GetValueOrDefault($"{type} {adUnitId}");

    public void Set(AdUnitType type, MediationAdInfo info) => Get(type)?.FillFrom(info);

    public void Set(AdUnitType type, string adUnitId, MediationAdInfo info)
    {
        Set(type, info);
        if (Get(type, adUnitId) is { } known)
        {
            known.FillFrom(info);
        }
        else
        {
            byAdUnit[$"{type} {adUnitId}"] = AdInfo.Create(type, info);
        }
    }

    public void Reset(AdUnitType type) => Get(type)?.Reset();

    public void Reset(AdUnitType type, string adUnitId)
    {
        Reset(type);
        Get(type, adUnitId)?.Reset();
    }
}
