using System.Text.Json.Serialization;

namespace Lexora.Consent;

/// <summary>What the player has answered once.</summary>
/// <param name="Measuring">Whether the analytics services may learn anything.</param>
/// <param name="PersonalAds">Whether those who advertise may.</param>
/// <param name="Time">In milliseconds since 1970.</param>
public sealed record ConsentDecision(bool Measuring, bool PersonalAds, ConsentType Type, long Time)
{
    /// <summary>Whether the game can have written it.</summary>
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

/// <summary>Half an answer is none.</summary>
[JsonSourceGenerationOptions(
    RespectRequiredConstructorParameters = true,
    GenerationMode = JsonSourceGenerationMode.Metadata
)]
[JsonSerializable(typeof(List<ConsentDecision>))]
internal sealed partial class ConsentRecords : JsonSerializerContext;
