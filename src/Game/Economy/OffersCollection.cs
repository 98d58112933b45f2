using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>The terms of the offer without adverts, and the updates that are announced.</summary>
public sealed class OffersCollection : AbstractConfig
{
    private const float SecondsPerHour = 3600;
    private const float SecondsPerDay = 86400;
    private const int DefaultBonusDays = 2;

    /// <summary>The last remote table.</summary>
    [JsonIgnore]
    public List<OfferEntry> offers = [];

    public NoAdsOfferMetadata? noAdsOffer;
    public UpdatePopupMetadata? softUpdatePopup;
    public UpdatePopupMetadata? hardUpdatePopup;

    /// <summary>Nobody reads it.</summary>
    public string? iOSAppId;

    /// <summary>Where the newest version is. Without it, no player is sent there.</summary>
    public string? updateLink;

    public NoAdsOfferMetadata? NoAdsOffer => noAdsOffer;
    public UpdatePopupMetadata? SoftUpdatePopup => softUpdatePopup;
    public UpdatePopupMetadata? HardUpdatePopup => hardUpdatePopup;
    public string? IOSAppId => iOSAppId;
    public string? UpdateLink => updateLink;

    /// <summary>Seconds.</summary>
    public float AutoPopupCloseDelay => noAdsOffer?.AutoPopupCloseDelay ?? 2;

    /// <summary>Hours.</summary>
    public float NoAdsOfferDuration => Math.Max(0, noAdsOffer?.NoAdsOfferDuration ?? SecondsPerDay) / SecondsPerHour;

    public int NoAdsBonusDays => noAdsOffer?.NoAdsBonusDays ?? DefaultBonusDays;

    /// <summary>Until when the player gets some more days than usual.</summary>
    public DateTime NoAdsOfferEnd => GetNoAdsOfferEnd(NoAdsOfferDuration);

    /// <summary>Whether buying ad-free days again brings bonus days, because the purchased ones have just run out.</summary>
    public bool IsNoAdsOfferOpen =>
        NoAdsBonusDays > 0
        && SaveManager.LastNoAdsType == NoAdsType.Purchased
        && VexDateTime.UtcNow.Within(SaveManager.NoAdsEndTime, NoAdsOfferEnd);

    /// <param name="hours">From the end of the time without adverts.</param>
    public static DateTime GetNoAdsOfferEnd(float hours) => SaveManager.NoAdsEndTime.AddHours(hours);

    protected override bool IsAllOrNothing => true;

    public OfferEntry? GetOffer(string id) =>
        offers.Find(offer => string.Equals(offer.id, id, StringComparison.OrdinalIgnoreCase));

    /// <summary>The days without adverts that an item gives: some more while the last bought ones have only just run out.</summary>
    public float NoAdsOfferTotalDays(IPurchasableItem item)
    {
        var days = item.GetAmount(ShopRewardType.NoAds);
        return days > 0 && IsNoAdsOfferOpen ? (float)days + NoAdsBonusDays : days;
    }

    /// <summary>An item as it is sold now. What is ordered comes like that, however late it is paid.</summary>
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
