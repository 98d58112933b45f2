/*
 * Fetches the player's feature flags and configurations, requests a reassignment, and lets
 * developers list flags and submit a pending variation. The reading methods go through Get, which
 * builds one kind of request and differs only in the mapping applied to the reply. The developer
 * overloads go through Submit, which also translates refusals of that operation. Change notices
 * travel separately: the constructor registers a listener with the platform, and the listener
 * raises Updated.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Personalization.V1;

namespace Skyloom.Joybay.Personalization;

public sealed class PersonalizationApi : PlatformUnit, IPersonalizationApi, IPersonalizationDevTools
{
    /// <summary>
    /// Submit hands this table's ToError to Send. A refusal that callers should be able to tell
    /// apart needs an entry here as well as a member in the execution enum.
    /// </summary>
    private static readonly ExecutionMap<
        PersonalizationReason,
        SubmitMyPendingFeatureFlagVariationExecution
    > SubmitErrors = new()
    {
        { PersonalizationReason.PermissionDenied, SubmitMyPendingFeatureFlagVariationExecution.PermissionDenied },
    };

    /// <summary>
    /// Needed after construction because Reassign looks up the platform's trigger class through it.
    /// </summary>
    private readonly PlatformLibrary library;

    public PersonalizationApi(PlatformObject personalization, PlatformLibrary library)
        : base(personalization)
    {
        this.library = library;
        // The lambda reads Updated at the time of each notice, so handlers added after
        // construction are reached, and a notice without handlers does nothing.
        personalization.CallByName(
            "setPersonalizationUpdatedObserver",
            new PersonalizationUpdatedListener(() => Updated?.Invoke())
        );
    }

    public event Action? Updated;

    public async Task<Outcome<IReadOnlyList<FeatureFlagVariation>, ApiError>> FeatureFlags(IEnumerable<string>? keys) =>
        await Get(keys, null, PersonalizationMapping.ToFlags);

    public async Task<Outcome<IReadOnlyList<PersonalizedConfig>, ApiError>> Configs(IEnumerable<string>? keys) =>
        await Get(null, keys, PersonalizationMapping.ToConfigs);

    public Task<Outcome<PersonalizationInfo, ApiError>> All() => All(null, null);

    public async Task<Outcome<PersonalizationInfo, ApiError>> All(
        IEnumerable<string>? featureFlagsKeys,
        IEnumerable<string>? configKeys
    ) => await Get(featureFlagsKeys, configKeys, PersonalizationMapping.ToInfo);

    public async Task<Outcome<PersonalizationInfo, ApiError>> Reassign(
        ReassignmentTrigger trigger,
        IReadOnlyDictionary<string, string>? extraProperties
    )
    {
        // Null extraProperties leaves the Struct empty. Values are sent as text, so a number has
        // to be formatted by the caller, for example "0.05".
        var properties = new Struct();
        foreach (var (name, value) in extraProperties ?? new Dictionary<string, string>())
        {
            properties.Fields[name] = Value.ForString(value);
        }

        // The trigger crosses by name, not by number: AdValue is looked up as "AdValue". Renaming
        // the C# member therefore changes what the platform is asked for.
        var platformTrigger = library
            .Class(JniConstants.Classes.ReassignmentTrigger)
            .CallByName("valueOf", trigger.ToString());
        return await Request(
            PlatformMethods.Reassign,
            [platformTrigger, properties],
            PersonalizationMapping.ToInfo,
            ApiError.From
        );
    }

    public async Task<Outcome<IReadOnlyList<FeatureFlagDefinition>, ApiError>> ListFeatureFlagDefinitions(
        IEnumerable<string>? featureFlagNames
    ) =>
        await Request(
            PlatformMethods.ListFeatureFlagDefinitions,
            [
                new ListFeatureFlagDefinitionsRequest
                {
                    // The inner braces add to the message's existing list instead of assigning
                    // one. A null argument adds nothing, and an empty filter asks for all
                    // definitions.
                    Filter = new() { FeatureFlagNames = { featureFlagNames ?? [] } },
                },
            ],
            PersonalizationMapping.ToDefinitions,
            ApiError.From
        );

    /// <summary>
    /// The argument's C# type decides which value field is filled: "1" is sent as text, 1 as an
    /// integer and true as a Boolean.
    /// </summary>
    public async Task<
        Outcome<ApiError<SubmitMyPendingFeatureFlagVariationExecution>>
    > SubmitMyPendingFeatureFlagVariation(string featureFlagName, string value) =>
        await Submit(new() { FeatureFlagName = featureFlagName, StringValue = value });

    public async Task<
        Outcome<ApiError<SubmitMyPendingFeatureFlagVariationExecution>>
    > SubmitMyPendingFeatureFlagVariation(string featureFlagName, bool value) =>
        await Submit(new() { FeatureFlagName = featureFlagName, BoolValue = value });

    public async Task<
        Outcome<ApiError<SubmitMyPendingFeatureFlagVariationExecution>>
    > SubmitMyPendingFeatureFlagVariation(string featureFlagName, int value) =>
        await Submit(new() { FeatureFlagName = featureFlagName, IntValue = value });

    /// <summary>
    /// Null and empty both mean no filter for that list. FeatureFlags(["a"]) sends the flag name
    /// "a" with no configuration keys, and its map then reads only the flags from the reply.
    /// </summary>
    private Task<Outcome<T, ApiError>> Get<T>(
        IEnumerable<string>? flags,
        IEnumerable<string>? configs,
        Func<GetMyPersonalizationResponse, T> map
    ) =>
        Request(
            PlatformMethods.GetMyPersonalization,
            [
                new GetMyPersonalizationRequest
                {
                    Query = new() { FeatureFlagNames = { flags ?? [] }, ConfigKeys = { configs ?? [] } },
                },
            ],
            map,
            ApiError.From
        );

    private Task<Outcome<ApiError<SubmitMyPendingFeatureFlagVariationExecution>>> Submit(
        SubmitMyPendingFeatureFlagVariationRequest request
    ) => Send(PlatformMethods.SubmitMyPendingFeatureFlagVariation, [request], SubmitErrors.ToError);

    private sealed class PersonalizationUpdatedListener : ClientProxy
    {
        /// <summary>
        /// The callback's arguments are ignored because listeners request the new values
        /// themselves.
        /// </summary>
        public PersonalizationUpdatedListener(Action updated)
            : base(JniConstants.Proxy.PersonalizationUpdatedObserver) => On("personalizationUpdated", _ => updated());
    }
}
