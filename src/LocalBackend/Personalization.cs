using System.Text.Json;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Personalization.V1;
using Definition = Skyloom.Protocol.Functional.Personalization.V1.FeatureFlagDefinition;
using FeatureFlagVariation = Skyloom.Protocol.Functional.FeatureFlag.V1.FeatureFlagVariation;
using Option = Skyloom.Protocol.Functional.Personalization.V1.FeatureFlagVariation;

namespace Lexora.LocalBackend;

/// <summary>Provides the player's segment and its settings.</summary>
internal sealed class Personalization : PlatformUnit
{
    /// <summary>
    /// Name of the file that stores the feature flag variations selected by a developer for this player.
    /// </summary>
    public const string Variations = "variations";

    private PlatformProxy? observer;
    private GetMyPersonalizationResponse? lastResponse;

    public Personalization(LocalPlatform platform)
        : base(platform, "joybay.Personalization")
    {
        AddObserver("setPersonalizationUpdatedObserver", Proxy.PersonalizationUpdatedObserver, updated =>
            observer = updated
        );
        On<GetMyPersonalizationRequest>("getMyPersonalizationAsync", request => Read(request.Query ?? new()));
        AddMethod("reassignRawAsync", Sig.TriggerBytesAndByteArrayCallback, _ => Read(new()).ToByteArray());
        On<ListFeatureFlagDefinitionsRequest>(
            "listFeatureFlagDefinitionsAsync",
            request => new ListFeatureFlagDefinitionsResponse
            {
                FeatureFlagDefinitions =
                {
                    platform
                        .ReadContent()
                        .Flags.Where(flag => IsRequested(request.Filter?.FeatureFlagNames ?? [], flag.Key))
                        .Select(ToDefinition),
                },
            }
        );
        On<SubmitMyPendingFeatureFlagVariationRequest>("submitMyPendingFeatureFlagVariationAsync", Submit);
    }

    /// <summary>Notifies the client if the response to its last request would be different now.</summary>
    public void NotifyOfChanges()
    {
        if (lastResponse != null && !lastResponse.Equals(ReadAll()))
        {
            observer?.Call("personalizationUpdated");
        }
    }

    /// <summary>The settings of the player's segment.</summary>
    public IEnumerable<LinkedSettings> Settings() => SettingsIn(Platform.ReadContent());

    private GetMyPersonalizationResponse Read(GetUserPersonalizationQuery query)
    {
        lastResponse = ReadAll();
        return new()
        {
            FeatureFlagVariations =
            {
                lastResponse.FeatureFlagVariations.Where(flag =>
                    IsRequested(query.FeatureFlagNames, flag.FeatureFlag.Name)
                ),
            },
            Configs = { lastResponse.Configs.Where(config => IsRequested(query.ConfigKeys, config.Key)) },
        };
    }

    private GetMyPersonalizationResponse ReadAll()
    {
        var content = Platform.ReadContent();
        var links = SettingsIn(content);
        return new()
        {
            FeatureFlagVariations =
            {
                content.Flags.Keys.Select(flag => new FeatureFlagVariation
                {
                    FeatureFlag = new() { Name = flag },
                    IsDefault = VariationOf(flag, content) == content.Flags[flag][0],
                    StringValue = VariationOf(flag, content),
                }),
            },
            Configs =
            {
                new PersonalizedConfig
                {
                    Key = "linked_configs",
                    StringValue = JsonSerializer.Serialize(
                        links.Select(LinkedConfigDto.Of),
                        ResponseJsonContext.Default.IEnumerableLinkedConfigDto
                    ),
                },
            },
        };
    }

    private IEnumerable<LinkedSettings> SettingsIn(BackendContent content) =>
        content.SettingsOf(VariationOf(BackendContent.Segment, content));

    private string VariationOf(string flag, BackendContent content)
    {
        var variations = content.Flags[flag];
        var choice = Platform.Player.Variations.Fields.GetValueOrDefault(flag)?.StringValue;
        return choice != null && variations.Contains(choice) ? choice : variations[0];
    }

    /// <summary>Saves a developer's choice of a variation. It takes effect after the next authentication.</summary>
    private SubmitMyPendingFeatureFlagVariationResponse Submit(SubmitMyPendingFeatureFlagVariationRequest request)
    {
        var player = Platform.Player;
        if (!player.User.IsDeveloper)
        {
            throw PlatformFailure.Execution(UnitScope.Personalization, PersonalizationErrorReason.PermissionDenied);
        }

        if (
            Platform.ReadContent().Flags.GetValueOrDefault(request.FeatureFlagName)?.Contains(request.StringValue)
            != true
        )
        {
            throw PlatformFailure.Execution(
                UnitScope.Personalization,
                PersonalizationErrorReason.RequestValidationFailed
            );
        }

        var variations = player.Files.Read<Struct>(Variations) ?? new();
        variations.Fields[request.FeatureFlagName] = Value.ForString(request.StringValue);
        player.Files.Write(Variations, variations);
        return new();
    }

    private static Definition ToDefinition(KeyValuePair<string, List<string>> flag) =>
        new()
        {
            FeatureFlag = new() { Name = flag.Key },
            Variations =
            {
                flag.Value.Select(
                    (variation, number) => new Option { IsDefault = number == 0, StringValue = variation }
                ),
            },
        };

    /// <summary>Whether a value is requested. An empty list of names requests all values.</summary>
    private static bool IsRequested(ICollection<string> names, string name) => names.Count == 0 || names.Contains(name);
}
