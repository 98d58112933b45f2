using System.Text.Json.Serialization;

namespace Lexora.Consent;

/// <summary>One answer of the player to the consent question.</summary>
/// <param name="Measuring">Whether analytics services may receive data.</param>
/// <param name="PersonalAds">Whether advertisers may receive data.</param>
/// <param name="Time">Unix time in milliseconds.</param>
public sealed record ConsentDecision(bool Measuring, bool PersonalAds, ConsentType Type, long Time)
{
    /// <summary>Whether all values are valid. False for damaged or edited data.</summary>
    [JsonIgnore]
    public bool IsValid =>
        Type == ConsentType.Explicit && Time > 0 && Time < DateTimeOffset.MaxValue.ToUnixTimeMilliseconds();

    [JsonIgnore]
    public UserInteraction Interaction =>
        (Measuring, PersonalAds) switch
        {
            (true, true) => UserInteraction.AcceptAll,
            (false, false) => UserInteraction.DenyAll,
            _ => UserInteraction.Granular,
        };
}

/// <summary>Serializes decisions. All fields are required, because an incomplete decision is invalid.</summary>
[JsonSourceGenerationOptions(
    RespectRequiredConstructorParameters = true,
    GenerationMode = JsonSourceGenerationMode.Metadata
)]
[JsonSerializable(typeof(List<ConsentDecision>))]
internal sealed partial class ConsentRecords : JsonSerializerContext;
