using Skyloom.Joybay.Personalization;

namespace Skyloom.Joybay;

/// <summary>An event after which the platform may assign other variations to the player.</summary>
public enum ReassignmentTrigger
{
    AdValue = 0,
}

/// <summary>
/// Feature flags and configurations that the platform has selected for this player. An operation returns all of them if
/// its caller specifies no names.
/// </summary>
public interface IPersonalizationApi
{
    /// <summary>
    /// Raised when feature flags or configurations have changed. Listeners have to request the new values. Called on
    /// the platform's thread.
    /// </summary>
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

/// <summary>Feature flags for developers.</summary>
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
