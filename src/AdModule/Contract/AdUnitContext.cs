namespace EmberwickGames.Ads;

/// <summary>Context of an ad request: its placement and trigger, and additional analytics parameters.</summary>
public sealed class AdUnitContext(
    string placement,
    IDictionary<string, object?>? adStartedParameters,
    IDictionary<string, object?>? adEndedParameters,
    string? triggerKey
)
{
    /// <summary>Additional analytics parameters for the start of the ad.</summary>
    public IDictionary<string, object?>? AdStartedParameters { get; } = adStartedParameters;

    /// <summary>Additional analytics parameters for the end of the ad.</summary>
    public IDictionary<string, object?>? AdEndedParameters { get; } = adEndedParameters;

    /// <summary>The requested ad type. Set by the ad unit that receives the request.</summary>
    public AdUnitType Type { get; set; }

    public bool IsRewardReceived { get; set; }

    public string Placement { get; } = placement;

    public string? TriggerKey { get; } = triggerKey;

    public override string ToString() =>
        $"Placement={Placement}, Type={Type}, TriggerKey={TriggerKey ?? "null"}, IsRewardReceived={IsRewardReceived}, "
        + $"AdStartedParameters={FormatParameters(AdStartedParameters)}, AdEndedParameters={FormatParameters(AdEndedParameters)}";

    private static string FormatParameters(IDictionary<string, object?>? parameters) =>
        parameters == null
            ? "null"
            : $"{{{string.Join(", ", parameters.Select(static entry => $"{entry.Key}={(entry.Value == null ? "null" : EventParameters.ToInvariantString(entry.Value))}"))}}}";
}
