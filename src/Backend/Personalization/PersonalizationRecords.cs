/*
 * Holds the results of the personalization operations as immutable values, with text forms that
 * show their contents.
 */
namespace Skyloom.Joybay.Personalization;

public enum SubmitMyPendingFeatureFlagVariationExecution
{
    /// <summary>
    /// Zero, so it is also what an unset variable of this type contains.
    /// </summary>
    Unspecified = 0,
    PermissionDenied = 1,
}

/// <summary>The player's value of a feature flag.</summary>
public readonly record struct FeatureFlagVariation(string? Key, bool IsDefault, PropertyValue Value)
{
    public T It<T>() => Value.It<T>();

    public override string ToString() => $"FeatureFlagVariation({Key}={Value})";
}

/// <summary>A possible value of a feature flag.</summary>
public readonly record struct FeatureFlagVariationOption(bool IsDefault, PropertyValue Value)
{
    public T It<T>() => Value.It<T>();

    public override string ToString() => $"FeatureFlagVariationOption({Value})";
}

/// <summary>
/// Key is null if the reply didn't name the flag.
/// </summary>
public readonly record struct FeatureFlagDefinition(string? Key, IReadOnlyList<FeatureFlagVariationOption> Variations)
{
    /// <summary>
    /// Joins the variations by hand because the generated text would show the list's type name
    /// instead of its elements.
    /// </summary>
    public override string ToString() => $"FeatureFlagDefinition({Key}, [{string.Join(", ", Variations)}])";
}

/// <summary>A configuration value for this player: text, structured data or null.</summary>
public readonly record struct PersonalizedConfig(string Key, PropertyValue Value)
{
    public override string ToString() => $"PersonalizedConfig({Key}, {Value})";
}

/// <summary>
/// The lists are nullable because a default instance of the struct has neither of them.
/// </summary>
public readonly record struct PersonalizationInfo(
    IReadOnlyList<FeatureFlagVariation>? FeatureFlags,
    IReadOnlyList<PersonalizedConfig>? Configs
)
{
    public override string ToString() =>
        $"PersonalizationInfo {{ FeatureFlags = {Listed(FeatureFlags)}, Configs = {Listed(Configs)} }}";

    /// <summary>
    /// Keeps a missing list apart from an empty one: null prints as null, no items as [].
    /// </summary>
    private static string Listed<T>(IReadOnlyList<T>? items) =>
        items is null ? "null" : $"[{string.Join(", ", items)}]";
}
