using Skyloom.Joybay.Personalization;

namespace Skyloom.Joybay;

/// <summary>What happened that may give the player other variations.</summary>
public enum ReassignmentTrigger
{
    AdValue = 0,
}

/// <summary>What the platform has decided for this player. Without names an operation gives everything.</summary>
public interface IPersonalizationApi
{
    /// <summary>Something changed; who wants to know what asks again. Raised on the platform's thread.</summary>
    event Action? Updated;

    Task<Outcome<IReadOnlyList<FeatureFlagVariation>, ApiError>> FeatureFlags(IEnumerable<string>? keys);

    Task<Outcome<IReadOnlyList<PersonalizedConfig>, ApiError>> Configs(IEnumerable<string>? keys);

    Task<Outcome<PersonalizationInfo, ApiError>> All();

    Task<Outcome<PersonalizationInfo, ApiError>> All(
        IEnumerable<string>? featureFlagsKeys,
        IEnumerable<string>? configKeys
    );

    Task<Outcome<PersonalizationInfo, ApiError>> Reassign(
        ReassignmentTrigger trigger,
        IReadOnlyDictionary<string, string>? extraProperties
    );
}

/// <summary>What a developer can see and change.</summary>
public interface IPersonalizationDevTools
{
    Task<Outcome<IReadOnlyList<FeatureFlagDefinition>, ApiError>> ListFeatureFlagDefinitions(
        IEnumerable<string>? featureFlagNames
    );

    Task<Outcome<ApiError<SubmitMyPendingFeatureFlagVariationExecution>>> SubmitMyPendingFeatureFlagVariation(
        string featureFlagName,
        string value
    );

    Task<Outcome<ApiError<SubmitMyPendingFeatureFlagVariationExecution>>> SubmitMyPendingFeatureFlagVariation(
        string featureFlagName,
        bool value
    );

    Task<Outcome<ApiError<SubmitMyPendingFeatureFlagVariationExecution>>> SubmitMyPendingFeatureFlagVariation(
        string featureFlagName,
        int value
    );
}
