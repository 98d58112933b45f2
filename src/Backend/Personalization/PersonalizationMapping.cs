/*
 * Converts the personalization replies of the protocol into the client's own records. ToInfo
 * combines ToFlags and ToConfigs, so a combined query and a single one yield identical entries.
 * The aliases are needed because the protocol has two messages named FeatureFlagVariation, and
 * their names also clash with the records of this namespace. A value whose case is not handled
 * becomes a null property value instead of an error.
 */
using Skyloom.Protocol.Functional.Personalization.V1;
using ConfigMessage = Skyloom.Protocol.Functional.Personalization.V1.PersonalizedConfig;
using FlagVariation = Skyloom.Protocol.Functional.FeatureFlag.V1.FeatureFlagVariation;
using OptionMessage = Skyloom.Protocol.Functional.Personalization.V1.FeatureFlagVariation;

namespace Skyloom.Joybay.Personalization;

internal static class PersonalizationMapping
{
    /// <summary>
    /// The spread builds the list at once, so the result doesn't depend on the reply afterwards.
    /// </summary>
    public static IReadOnlyList<FeatureFlagVariation> ToFlags(GetMyPersonalizationResponse reply) =>
        [.. reply.FeatureFlagVariations.Select(ToVariation)];

    public static IReadOnlyList<PersonalizedConfig> ToConfigs(GetMyPersonalizationResponse reply) =>
        [.. reply.Configs.Select(ToConfig)];

    public static PersonalizationInfo ToInfo(GetMyPersonalizationResponse reply) =>
        new(ToFlags(reply), ToConfigs(reply));

    /// <summary>
    /// A definition without its flag message gets a null key but keeps its variations.
    /// </summary>
    public static IReadOnlyList<FeatureFlagDefinition> ToDefinitions(ListFeatureFlagDefinitionsResponse reply) =>
        [
            .. reply.FeatureFlagDefinitions.Select(flag => new FeatureFlagDefinition(
                flag.FeatureFlag?.Name,
                [.. flag.Variations.Select(ToOption)]
            )),
        ];

    /// <summary>
    /// This message carries its Boolean as text. "true" and "True" give true, while "false", "1"
    /// and any other text that doesn't parse give false.
    /// </summary>
    private static FeatureFlagVariation ToVariation(FlagVariation variation) =>
        new(
            variation.FeatureFlag?.Name,
            variation.IsDefault,
            variation.ValueCase switch
            {
                FlagVariation.ValueOneofCase.StringValue => new(variation.StringValue),
                FlagVariation.ValueOneofCase.BoolValue => new(bool.TryParse(variation.BoolValue, out var isOn) && isOn),
                FlagVariation.ValueOneofCase.IntValue => new(variation.IntValue),
                _ => PropertyValue.Null(),
            }
        );

    /// <summary>
    /// Unlike the player's variation, this message holds a real Boolean, so nothing is parsed.
    /// </summary>
    private static FeatureFlagVariationOption ToOption(OptionMessage variation) =>
        new(
            variation.IsDefault,
            variation.ValueCase switch
            {
                OptionMessage.ValueOneofCase.StringValue => new(variation.StringValue),
                OptionMessage.ValueOneofCase.BoolValue => new(variation.BoolValue),
                OptionMessage.ValueOneofCase.IntValue => new(variation.IntValue),
                _ => PropertyValue.Null(),
            }
        );

    /// <summary>
    /// Structured data is passed on as a protobuf Struct, and a configuration without a value still
    /// appears, with a null value.
    /// </summary>
    private static PersonalizedConfig ToConfig(ConfigMessage config) =>
        new(
            config.Key,
            config.ValueCase switch
            {
                ConfigMessage.ValueOneofCase.StringValue => new(config.StringValue),
                ConfigMessage.ValueOneofCase.StructValue => new(config.StructValue),
                _ => PropertyValue.Null(),
            }
        );
}
