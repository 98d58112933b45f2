namespace Lexora.Configs;

/// <summary>Retry delays of one ad unit.</summary>
public sealed class AdUnitEntry
{
    public string adUnit = "";

    /// <summary>Seconds before each retry.</summary>
    public int[]? backoffSteps;

    [Unused]
    public string id = "";
}
