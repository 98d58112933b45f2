using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>A row of the remote offer table. The ID determines whether its metadata is JSON or a plain value.</summary>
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
