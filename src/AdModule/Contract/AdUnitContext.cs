namespace EmberwickGames.Ads;

/// <summary>Goes with a wish for an advert and comes back in all that is told of it.</summary>
public sealed class AdUnitContext(
    string placement,
    IDictionary<string, object?>? adStartedParameters,
    IDictionary<string, object?>? adEndedParameters,
    string? triggerKey
)
{
    /// <summary>What analytics is to know besides when the advert starts.</summary>
    public IDictionary<string, object?>? AdStartedParameters { get; } = adStartedParameters;

    /// <summary>What it is to know besides when the advert ends.</summary>
    public IDictionary<string, object?>? AdEndedParameters { get; } = adEndedParameters;

    /// <summary>What was asked for; the module sets it.</summary>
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
