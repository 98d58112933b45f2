namespace Lexora.Configs;

/// <summary>The waiting times of one ad unit.</summary>
public sealed class AdUnitEntry
{
    public string adUnit = "";

    /// <summary>Seconds before each further load after a failed one.</summary>
    public int[]? backoffSteps;

    [Unused]
    public string id = "";
}
