/*
 * Holds a snapshot of the reported data and converts it to protobuf messages. The From methods
 * copy values out of game and module objects, and ToWire on the payload calls ToWire on the nested
 * objects. Generated protobuf string fields throw on null, so null strings are sent as empty ones,
 * while a missing timestamp stays unset.
 */
using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>The data reported to the backend: properties of the player, loaded and shown ads, and purchases.</summary>
internal sealed class AdPoolRequestPayload
{
    public string? ModuleRunId;
    public UserContextMap UserContext = new();
    public List<AdTypeCacheReport> AdTypeCaches = [];
    /// <summary>
    /// These are the same objects as in AdPoolRequestContext, not copies. PurchaseRecord doesn't
    /// override Equals, so ClearAfterResponse finds reported purchases by reference, and cloned
    /// records would never be removed.
    /// </summary>
    public List<PurchaseRecord> Purchases = [];

    public D ToWire() =>
        new()
        {
            Da = ModuleRunId ?? "",
            Db = UserContext.ToWire(),
            Dc = { AdTypeCaches.Select(static report => report.ToWire()) },
            Dd = { Purchases.Select(static purchase => purchase.ToWire()) },
        };
}

/// <summary>Properties of the player, as provided by the game.</summary>
internal sealed class UserContextMap
{
    public List<UserContextEntry> Entries = [];

    /// <summary>
    /// A null dictionary gives an empty list. An entry with a null value is kept and gets an empty
    /// string.
    /// </summary>
    public static UserContextMap FromDictionary(IReadOnlyDictionary<string, string?>? context) =>
        new()
        {
            Entries =
            [
                .. (context ?? new Dictionary<string, string?>()).Select(static entry => new UserContextEntry(
                    entry.Key,
                    entry.Value ?? ""
                )),
            ],
        };

    /// <summary>
    /// Each value is sent as a string, so "5" doesn't become a number.
    /// </summary>
    public E ToWire() =>
        new() { Ea = { Entries.Select(static entry => new F { Fa = entry.Key, Fb = Value.ForString(entry.Value) }) } };
}

internal sealed record UserContextEntry(string Key, string Value);

/// <summary>
/// The ads of one type: those that are ready, and those selected for showing since the last response.
/// </summary>
internal sealed class AdTypeCacheReport
{
    public AdType AdType;
    public List<AdCacheEntry> CachedAds = [];
    /// <summary>
    /// As with purchases, ClearAfterResponse removes these by reference, so the list must hold the
    /// context's own entries.
    /// </summary>
    public List<AdCacheEntry> ShownAds = [];

    /// <summary>
    /// The cast keeps the number, so both enums must use the same numbers for the same types.
    /// </summary>
    public G ToWire() =>
        new()
        {
            Ga = (N)AdType,
            Gb = { CachedAds.Select(static ad => ad.ToWire()) },
            Gc = { ShownAds.Select(static ad => ad.ToWire()) },
        };
}

/// <summary>A loaded ad.</summary>
internal sealed class AdCacheEntry
{
    /// <summary>
    /// The loop's LoadId as text. AdPoolPayloadBuilder compares it with the LoadId of ready loops
    /// to leave out ads already selected for showing, so both must be formatted alike.
    /// </summary>
    public string? FillId;
    public string? AdUnitId;
    public string? NetworkName;
    public Timestamp? LoadedAt;
    public string? Revenue;
    public AdType ShownAs;

    /// <summary>
    /// LoadedAt must already be in UTC, because SpecifyKind only relabels it: 10:00 stays 10:00.
    /// The invariant culture writes a revenue of 0.5 as "0.5" even where the decimal separator is a
    /// comma.
    /// </summary>
    public static AdCacheEntry FromAdLoop(FullscreenAdLoop loop) =>
        new()
        {
            FillId = $"{loop.LoadId}",
            AdUnitId = loop.AdUnitId,
            NetworkName = loop.NetworkName,
            LoadedAt = loop.LoadedAt is { } time ? DateTime.SpecifyKind(time, DateTimeKind.Utc).ToTimestamp() : null,
            Revenue = loop.Revenue.ToString(CultureInfo.InvariantCulture),
            ShownAs = loop.RequestedType is { } type ? AdTypeConverter.ToAdType(type) : AdType.Unspecified,
        };

    public H ToWire() =>
        new()
        {
            Ha = FillId ?? "",
            Hb = AdUnitId ?? "",
            Hc = NetworkName ?? "",
            Hd = LoadedAt,
            He = Revenue ?? "",
            Hf = (N)ShownAs,
        };
}

/// <summary>An in-app purchase.</summary>
internal sealed class PurchaseRecord
{
    public Timestamp? PurchasedAt;
    public string? ProductId;
    public string? PaymentReference;

    public static PurchaseRecord FromPurchaseInfo(InAppPurchaseInfo purchase) =>
        new()
        {
            PurchasedAt = DateTime.SpecifyKind(purchase.PurchasedAt, DateTimeKind.Utc).ToTimestamp(),
            ProductId = purchase.ProductId,
            PaymentReference = purchase.PaymentReference,
        };

    public V ToWire() =>
        new()
        {
            Va = PurchasedAt,
            Vb = ProductId ?? "",
            Vc = PaymentReference ?? "",
        };
}
