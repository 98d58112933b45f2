using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Lexora.LocalBackend;

/// <summary>A settings record of a segment, as sent to players.</summary>
internal sealed record LinkedConfigDto(string configName, string variantName, long v)
{
    public static LinkedConfigDto Of(LinkedSettings link) => new(link.Config, link.Name, link.Variant.V);
}

internal sealed record SegmentDto(string segmentName, IEnumerable<LinkedConfigDto> linkedConfigs);

/// <summary>A settings record with its content.</summary>
internal sealed record ConfigVariantDto(string config, long v, string variantName, string variantContent);

internal sealed record ProductDto(string id, string title, string description, string price);

/// <summary>The season events in the format of the game's settings.</summary>
internal sealed record SeasonEventsDto(SeasonEventDto[] thematicEvents);

internal sealed record SeasonEventDto(
    int id,
    string name,
    string addressablesKey,
    string startDateUtc,
    string endDateUtc,
    string rewards
);

/// <summary>A scheduled offer in the format of the game's settings.</summary>
internal sealed record HolidayOfferDto(
    string eventID,
    string addressablesKey,
    string startDateUtc,
    string endDateUtc,
    string dailyFrequency,
    string offerDiscount
);

/// <summary>Source-generated JSON serialization of responses and saved files.</summary>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(IEnumerable<LinkedConfigDto>))]
[JsonSerializable(typeof(IEnumerable<SegmentDto>))]
[JsonSerializable(typeof(IEnumerable<ConfigVariantDto>))]
[JsonSerializable(typeof(IEnumerable<ProductDto>))]
[JsonSerializable(typeof(SeasonEventsDto))]
[JsonSerializable(typeof(HolidayOfferDto))]
[JsonSerializable(typeof(Dictionary<string, string>))]
[JsonSerializable(typeof(List<LocalStore.Order>))]
[JsonSerializable(typeof(JsonElement))]
[JsonSerializable(typeof(JsonNode))]
internal sealed partial class ResponseJsonContext : JsonSerializerContext;

/// <summary>
/// Source-generated JSON serialization of the files that people edit. It is strict, so that mistakes are noticed.
/// </summary>
[JsonSourceGenerationOptions(
    JsonSerializerDefaults.Web,
    AllowTrailingCommas = true,
    ReadCommentHandling = JsonCommentHandling.Skip,
    RespectRequiredConstructorParameters = true,
    RespectNullableAnnotations = true,
    GenerationMode = JsonSourceGenerationMode.Metadata
)]
[JsonSerializable(typeof(Dictionary<string, SettingsVariant>))]
[JsonSerializable(typeof(Schedule.EventRow))]
[JsonSerializable(typeof(Schedule.OfferRow))]
[JsonSerializable(typeof(IEnumerable<LocalContentHost.Message>))]
[JsonSerializable(typeof(string))]
[JsonSerializable(typeof(int))]
[JsonSerializable(typeof(int?))]
[JsonSerializable(typeof(List<int>))]
[JsonSerializable(typeof(List<decimal>))]
[JsonSerializable(typeof(long))]
internal sealed partial class ContentJsonContext : JsonSerializerContext;
