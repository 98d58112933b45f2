using EmberwickGames.Protocol.AdService;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>How adverts are loaded, and which of them to show first.</summary>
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

/// <summary>How the adverts of one kind are loaded. The numbers are the backend's own: who reads one sees to its limits.</summary>
internal sealed class AdTypeSettings : ISettingsEntry<AdTypeSettings>
{
    public AdType AdType;

    /// <summary>An advert of another kind may take the place of one that is missing.</summary>
    public bool IsFlexible;

    public int MaxConcurrentAdLoadingRequests;
    public int AdRecacheTimeoutInSec;

    /// <summary>The backend's own; nobody here knows what it says.</summary>
    public bool Me;

    /// <summary>How long one call to the backend may take with all its attempts.</summary>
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
        (AdType, IsFlexible, Me) = (incoming.AdType, incoming.IsFlexible, incoming.Me);
        (MaxConcurrentAdLoadingRequests, AdRecacheTimeoutInSec) = (
            incoming.MaxConcurrentAdLoadingRequests,
            incoming.AdRecacheTimeoutInSec
        );
        RequestTimeBudgetSeconds = incoming.RequestTimeBudgetSeconds;
        merge.MergeByKey(AdUnits, incoming.AdUnits, $"{path}[{incoming.AdType}].AdUnits");
    }
}

/// <summary>How one ad unit is loaded.</summary>
internal sealed class AdUnitSettings : ISettingsEntry<AdUnitSettings>
{
    public string? AdUnitId;

    /// <summary>The least that an advert has to pay, by attempt; the last counts for all further ones.</summary>
    public List<string> Bidfloor = [];

    /// <summary>Seconds to wait after a failed attempt, likewise.</summary>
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

/// <summary>The loaded adverts that answer a wish for one kind, the best first.</summary>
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

/// <summary>A loaded advert, by the number that was reported of it.</summary>
internal sealed class AdToShow : ISettingsEntry<AdToShow>
{
    public string? FillId;

    /// <summary>The kind as which it was loaded.</summary>
    public AdType AdType;

    public object? Key => FillId;

    public static AdToShow From(Q wire) => new() { FillId = wire.Qa, AdType = (AdType)wire.Qb };

    public void Merge(AdToShow incoming, SettingsMerge merge, string path)
    {
        SettingsMerge.Take(ref FillId, incoming.FillId);
        AdType = incoming.AdType;
    }
}
