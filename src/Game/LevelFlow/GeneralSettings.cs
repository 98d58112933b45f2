namespace Lexora.Configs;

/// <summary>
/// The number of extra moves for an ad or a purchase, and the reward amounts from which a larger picture is shown.
/// </summary>
public sealed class GeneralSettings : AbstractConfig
{
    [NonNegative]
    public int[] extraEnergy = [20, 30, 40, 50];
    public List<int> hintsCountIndexes = [20, 50, 150, 200, 275, 700];
    public List<int> coinsCountIndexes = [20, 50, 150, 200, 275, 700];

    /// <summary>Thresholds of free memory for warnings, in megabytes and in descending order.</summary>
    [Unused]
    public List<int> memoryWarningThresholds = [300, 200, 100, 0];

    [Unused]
    public int[] ExtraEnergy => extraEnergy;

    [Unused]
    public List<int> HintsCountIndexes => hintsCountIndexes;

    [Unused]
    public List<int> CoinsCountIndexes => coinsCountIndexes;

    [Unused]
    public List<int> MemoryWarningThresholds => memoryWarningThresholds;

    /// <summary>Returns the number of extra moves that the next ad or purchase gives in the same attempt.</summary>
    public int GetExtraEnergy(int watchedAds, bool extraEnergyIncrease) =>
        extraEnergy.Length == 0
            ? 0
            : extraEnergy[extraEnergyIncrease ? Math.Clamp(watchedAds, 0, extraEnergy.Length - 1) : 0];

    public int GetIndexByHintsCount(int hintsCount) => GetStepIndex(hintsCount, hintsCountIndexes);

    public int GetIndexByCoinsCount(int coinsCount) => GetStepIndex(coinsCount, coinsCountIndexes);

    public override void ApplyJson(string json) => ApplyJson<GeneralSettingsData>(json, values =>
        {
            if (values.ExtraEnergy is { Length: > 0 })
            {
                extraEnergy = values.ExtraEnergy;
            }

            if (values.HintsCountIndexes is { Count: > 0 })
            {
                hintsCountIndexes = values.HintsCountIndexes;
            }

            if (values.MemoryWarningThresholds is { Count: > 0 })
            {
                memoryWarningThresholds = values.MemoryWarningThresholds;
            }
        });

    /// <summary>
    /// Returns the index of the highest threshold that the amount has reached. Positive amounts below the first
    /// threshold return the last index.
    /// </summary>
    private static int GetStepIndex(int amount, List<int> steps)
    {
        if (amount <= 0 || steps.Count == 0)
        {
            return 0;
        }

        var last = steps.Count - 1;
        if (amount >= steps[last])
        {
            return last;
        }

        return Enumerable
            .Range(0, last)
            .FirstOrDefault(step => steps[step] <= amount && amount < steps[step + 1], last);
    }
}
