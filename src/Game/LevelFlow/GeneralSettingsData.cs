namespace Lexora.Configs;

/// <summary>Remote JSON format of <see cref="GeneralSettings"/>.</summary>
public sealed class GeneralSettingsData
{
    public int[]? ExtraEnergy;
    public List<int>? HintsCountIndexes;
    public List<int>? MemoryWarningThresholds;
}
