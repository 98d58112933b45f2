/*
 * Holds the values of one attribution event until IntegrationsApi copies them into a
 * TrackEventRequest with SetFieldsFrom. The properties can be set only while the record is
 * created, and nothing here validates or converts them. The whole record is passed on, so the
 * caller decides what is sent by which properties it sets.
 */
namespace Skyloom.Joybay.Integrations;

/// <summary>
/// An event for the attribution service, with the field names of that service. Null values aren't sent.
/// </summary>
public sealed record AppsFlyerTrackEvent
{
    public string? AfAd { get; init; }

    public string? AfAdId { get; init; }

    public string? AfAdType { get; init; }

    public string? AfAdset { get; init; }

    public string? AfAttributionLookback { get; init; }

    public string? AfCId { get; init; }

    public string? AfChannel { get; init; }

    public string? AfSiteid { get; init; }

    public string? ApiVersion { get; init; }

    public string? AppId { get; init; }

    public string? AppName { get; init; }

    public string? AppType { get; init; }

    public string? AppVersion { get; init; }

    public string? Att { get; init; }

    /// <summary>
    /// Times are plain text that is passed on as the caller wrote it. Each of the four event times
    /// has a companion property ending in SelectedTimezone; setting one doesn't fill in the other.
    /// </summary>
    public string? AttributedTouchTime { get; init; }

    public string? AttributedTouchTimeSelectedTimezone { get; init; }

    public string? AttributedTouchType { get; init; }

    public string? BundleId { get; init; }

    public string? Campaign { get; init; }

    public string? CampaignType { get; init; }

    public string? City { get; init; }

    public string? ConversionType { get; init; }

    public string? CountryCode { get; init; }

    public string? CustomerUserId { get; init; }

    public string? DeviceCategory { get; init; }

    public string? DeviceDownloadTime { get; init; }

    public string? DeviceDownloadTimeSelectedTimezone { get; init; }

    public string? DeviceModel { get; init; }

    public string? Dma { get; init; }

    public string? EngagementType { get; init; }

    public string? EventSource { get; init; }

    public string? EventTime { get; init; }

    public string? EventTimeSelectedTimezone { get; init; }

    public string? EventType { get; init; }

    public string? Idfv { get; init; }

    public string? InstallTime { get; init; }

    public string? InstallTimeSelectedTimezone { get; init; }

    public string? Ip { get; init; }

    public string? MatchType { get; init; }

    public string? MediaSource { get; init; }

    public string? OriginalUrl { get; init; }

    public string? OsVersion { get; init; }

    public string? Platform { get; init; }

    public string? PostalCode { get; init; }

    public string? Region { get; init; }

    public string? SdkVersion { get; init; }

    public string? SelectedCurrency { get; init; }

    public string? SelectedTimezone { get; init; }

    public string? State { get; init; }

    public string? UserAgent { get; init; }

    public string? AppsflyerId { get; init; }

    public string? EventName { get; init; }

    /// <summary>
    /// The nullable flags have three states: null leaves the field out, while false is a value of
    /// its own. Don't replace null with false when the answer is unknown.
    /// </summary>
    public bool? IsLat { get; init; }

    public bool? IsRetargeting { get; init; }

    public bool? Wifi { get; init; }

    /// <summary>
    /// Unlike the other properties, the two IDs can't be null. An ID that the caller doesn't set is
    /// 0, and the rule for null values doesn't apply to it.
    /// </summary>
    public long SkyloomAppId { get; init; }

    public long SkyloomOrgId { get; init; }
}
