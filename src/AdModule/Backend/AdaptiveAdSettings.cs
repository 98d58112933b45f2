using EmberwickGames.Protocol.AdService;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>The backend's settings for loading ads and for the order in which they are shown.</summary>
internal sealed class AdaptiveAdSettings
{
    public List<AdTypeSettings> Loading = [];
    public List<AdTypeShowAds> Showing = [];

    public static AdaptiveAdSettings? From(J? wire) =>
        wire == null
            ? null
            : new()
            {
                Loading = [.. wire.Ja.Select(AdTypeSettings.From)],
                Showing = [.. wire.Jb.Select(AdTypeShowAds.From)],
            };
}

/// <summary>
/// Loading settings for one ad type. The values are stored as sent by the backend and validated where they are used.
/// </summary>
internal sealed class AdTypeSettings : ISettingsEntry<AdTypeSettings>
{
    public AdType AdType;

    /// <summary>Whether an ad of another type may be shown instead, even if one of this type is loaded.</summary>
    public bool IsFlexible;

    public int MaxConcurrentAdLoadingRequests;
    public int AdRecacheTimeoutInSec;

    /// <summary>Unused. The backend sends this value, but its meaning isn't documented.</summary>
    public bool Me;

    /// <summary>
    /// Maximum time in seconds for a request to the backend, including retries. The first value above 0 of all ad types
    /// applies.
    /// </summary>
    public int RequestTimeBudgetSeconds;

    public List<AdUnitSettings> AdUnits = [];

    public object Key => AdType;

    public static AdTypeSettings From(M wire) =>
        new()
        {
            AdType = (AdType)wire.Ma,
            IsFlexible = wire.Mb,
            MaxConcurrentAdLoadingRequests = wire.Mc,
            AdRecacheTimeoutInSec = wire.Md,
            Me = wire.Me,
            RequestTimeBudgetSeconds = wire.Mf,
            AdUnits = [.. wire.Mg.Select(AdUnitSettings.From)],
        };

    public IEnumerable<string> GetAdUnitIds() => AdUnits.Select(static unit => unit.AdUnitId ?? "");

    public AdUnitSettings? FindAdUnitSettings(string adUnitId) => AdUnits.Find(unit => unit.AdUnitId == adUnitId);

    public void Merge(AdTypeSettings incoming, SettingsMerge merge, string path)
    {
        AdType = incoming.AdType;
        IsFlexible = incoming.IsFlexible;
        Me = incoming.Me;
        MaxConcurrentAdLoadingRequests = incoming.MaxConcurrentAdLoadingRequests;
        AdRecacheTimeoutInSec = incoming.AdRecacheTimeoutInSec;
        RequestTimeBudgetSeconds = incoming.RequestTimeBudgetSeconds;
        merge.MergeByKey(AdUnits, incoming.AdUnits, $"{path}[{incoming.AdType}].AdUnits");
    }
}

/// <summary>Loading settings of one ad unit.</summary>
internal sealed class AdUnitSettings : ISettingsEntry<AdUnitSettings>
{
    public string? AdUnitId;

    /// <summary>
    /// Minimum revenue for showing an ad 1000 times, in US dollars, for each consecutive load attempt. The last value
    /// applies to all further attempts.
    /// </summary>
    public List<string> Bidfloor = [];

    /// <summary>
    /// Seconds to wait after each consecutive failed load. The last value applies to all further failures.
    /// </summary>
    public List<int> RetryDelay = [];

    public object? Key => AdUnitId;

    public static AdUnitSettings From(O wire) =>
        new()
        {
            AdUnitId = wire.Oa,
            Bidfloor = [.. wire.Ob],
            RetryDelay = [.. wire.Oc],
        };

    public void Merge(AdUnitSettings incoming, SettingsMerge merge, string path)
    {
        SettingsMerge.Take(ref AdUnitId, incoming.AdUnitId);
        SettingsMerge.Refill(Bidfloor, incoming.Bidfloor);
        SettingsMerge.Refill(RetryDelay, incoming.RetryDelay);
    }
}

/// <summary>The loaded ads that the backend has selected for requests of one ad type, best first.</summary>
internal sealed class AdTypeShowAds : ISettingsEntry<AdTypeShowAds>
{
    public AdType AdType;
    public List<AdToShow> Ads = [];

    public object Key => AdType;

    public static AdTypeShowAds From(P wire) =>
        new() { AdType = (AdType)wire.Pa, Ads = [.. wire.Pb.Select(AdToShow.From)] };

    public void Merge(AdTypeShowAds incoming, SettingsMerge merge, string path)
    {
        AdType = incoming.AdType;
        merge.MergeByPosition(Ads, incoming.Ads, $"{path}[{incoming.AdType}].Ads");
    }
}

/// <summary>A loaded ad, identified by the ID under which it was reported to the backend.</summary>
internal sealed class AdToShow : ISettingsEntry<AdToShow>
{
    public string? FillId;

    /// <summary>Type of the loaded ad. It can differ from the requested ad type.</summary>
    public AdType AdType;

    public object? Key => FillId;

    public static AdToShow From(Q wire) => new() { FillId = wire.Qa, AdType = (AdType)wire.Qb };

    public void Merge(AdToShow incoming, SettingsMerge merge, string path)
    {
        SettingsMerge.Take(ref FillId, incoming.FillId);
        AdType = incoming.AdType;
    }
}
