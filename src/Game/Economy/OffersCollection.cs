using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>Settings of the ad-free offer and of the update popups.</summary>
public sealed class OffersCollection : AbstractConfig
{
    private const float SecondsPerHour = 3600;
    private const float SecondsPerDay = 86400;
    private const int DefaultBonusDays = 2;

    /// <summary>Rows of the remote offer table, as last received. Includes rows with unknown IDs.</summary>
    [JsonIgnore]
    public List<OfferEntry> offers = [];

    public NoAdsOfferMetadata? noAdsOffer;
    public UpdatePopupMetadata? softUpdatePopup;
    public UpdatePopupMetadata? hardUpdatePopup;

    [Unused]
    public string? iOSAppId;

    /// <summary>Download address of the latest version. Without it, players are never forced to update.</summary>
    public string? updateLink;

    public NoAdsOfferMetadata? NoAdsOffer => noAdsOffer;
    public UpdatePopupMetadata? SoftUpdatePopup => softUpdatePopup;
    public UpdatePopupMetadata? HardUpdatePopup => hardUpdatePopup;

    [Unused]
    public string? IOSAppId => iOSAppId;
    public string? UpdateLink => updateLink;

    /// <summary>Seconds until the popup with the result of a purchase closes by itself.</summary>
    public float AutoPopupCloseDelay => noAdsOffer?.AutoPopupCloseDelay ?? 2;

    /// <summary>
    /// Duration of the offer of bonus days, in hours. The offer starts when purchased ad-free time ends.
    /// </summary>
    public float NoAdsOfferDuration => Math.Max(0, noAdsOffer?.NoAdsOfferDuration ?? SecondsPerDay) / SecondsPerHour;

    public int NoAdsBonusDays => noAdsOffer?.NoAdsBonusDays ?? DefaultBonusDays;

    /// <summary>Time at which the offer of bonus days ends.</summary>
    public DateTime NoAdsOfferEnd => GetNoAdsOfferEnd(NoAdsOfferDuration);

    /// <summary>
    /// Whether the player currently gets bonus days when buying ad-free days. The offer starts when purchased ad-free
    /// days run out.
    /// </summary>
    public bool IsNoAdsOfferOpen =>
        NoAdsBonusDays > 0
        && SaveManager.LastNoAdsType == NoAdsType.Purchased
        && VexDateTime.UtcNow.Within(SaveManager.NoAdsEndTime, NoAdsOfferEnd);

    /// <param name="hours">Duration of the offer, from the end of the ad-free time.</param>
    public static DateTime GetNoAdsOfferEnd(float hours) => SaveManager.NoAdsEndTime.AddHours(hours);

    protected override bool IsAllOrNothing => true;

    public OfferEntry? GetOffer(string id) =>
        offers.Find(offer => string.Equals(offer.id, id, StringComparison.OrdinalIgnoreCase));

    /// <summary>Ad-free days that the player gets for an item now, including bonus days.</summary>
    public float NoAdsOfferTotalDays(IPurchasableItem item)
    {
        var days = item.GetAmount(ShopRewardType.NoAds);
        return days > 0 && IsNoAdsOfferOpen ? (float)days + NoAdsBonusDays : days;
    }

    /// <summary>
    /// Returns a copy of a shop item with its current rewards, including bonus days. Orders store this copy, so that
    /// players get the bonus days even if they pay after the offer has ended.
    /// </summary>
    public ShopItemConfig WithCurrentOffer(ShopItemConfig item) =>
        new()
        {
            name = item.name,
            productId = item.productId,
            enabled = item.enabled,
            productType = item.productType,
            priceInUSD = item.priceInUSD,
            rewards = item.rewards.ConvertAll(reward => new ShopRewardConfig
            {
                type = reward.type,
                value = reward.type == ShopRewardType.NoAds ? (int)NoAdsOfferTotalDays(item) : reward.value,
            }),
        };

    public override void ApplyJson(string json) => ApplyJson<List<OfferEntry>>(json, entries =>
        {
            foreach (var entry in entries.Where(entry => entry.metadata.Length > 0))
            {
                Parse(entry);
            }

            offers = entries;
            if (GetOffer("NoAdsOffer") is { } noAds)
            {
                noAdsOffer = noAds.parsedMetadata;
            }

            if (GetOffer("SoftUpdatePopup") is { } soft)
            {
                softUpdatePopup = soft.parsedUpdatePopupMetadata;
            }

            if (GetOffer("HardUpdatePopup") is { } hard)
            {
                hardUpdatePopup = hard.parsedUpdatePopupMetadata;
            }

            if (GetOffer("iOSAppId") is { } app)
            {
                iOSAppId = app.parsediOSAppId;
            }

            if (GetOffer("UpdateLink") is { } link)
            {
                updateLink = link.metadata;
            }
        });

    private static void Parse(OfferEntry entry)
    {
        switch (entry.id)
        {
            case "NoAdsOffer":
                entry.parsedMetadata = JsonRecord.Read<NoAdsOfferMetadata>(entry.metadata);
                break;
            case "SoftUpdatePopup" or "HardUpdatePopup":
                entry.parsedUpdatePopupMetadata = JsonRecord.Read<UpdatePopupMetadata>(entry.metadata);
                break;
            case "iOSAppId":
                entry.parsediOSAppId = entry.metadata;
                break;
        }
    }
}
