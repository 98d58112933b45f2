using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>One line of the remote offer table; its metadata is JSON or a plain value, by id.</summary>
public sealed class OfferEntry
{
    public string id = "";

    [Unused]
    public int level;

    public string metadata = "";

    [JsonIgnore]
    public NoAdsOfferMetadata? parsedMetadata;

    [JsonIgnore]
    public UpdatePopupMetadata? parsedUpdatePopupMetadata;

    [JsonIgnore]
    public string? parsediOSAppId;
}
