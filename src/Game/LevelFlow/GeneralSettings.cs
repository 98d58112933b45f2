namespace Lexora.Configs;

/// <summary>Lists of amounts: moves per advert, and the steps at which a reward gets a richer picture.</summary>
public sealed class GeneralSettings : AbstractConfig
{
    [NonNegative]
    public int[] extraEnergy = [20, 30, 40, 50];
    public List<int> hintsCountIndexes = [20, 50, 150, 200, 275, 700];
    public List<int> coinsCountIndexes = [20, 50, 150, 200, 275, 700];

    /// <summary>Free memory in megabytes, in descending order.</summary>
    [Unused]
    public List<int> memoryWarningThresholds = [300, 200, 100, 0];

    public int[] ExtraEnergy => extraEnergy;
    public List<int> HintsCountIndexes => hintsCountIndexes;
    public List<int> CoinsCountIndexes => coinsCountIndexes;
    public List<int> MemoryWarningThresholds => memoryWarningThresholds;

    /// <summary>The moves that the next advert of an attempt brings.</summary>
    public int GetExtraEnergy(int watchedAds, bool extraEnergyIncrease) =>
        extraEnergy.Length == 0
            ? 0
            : extraEnergy[extraEnergyIncrease ? Math.Clamp(watchedAds, 0, extraEnergy.Length - 1) : 0];

    public int GetIndexByHintsCount(int hintsCount) => StepOf(hintsCount, hintsCountIndexes);

    public int GetIndexByCoinsCount(int coinsCount) => StepOf(coinsCount, coinsCountIndexes);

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

    /// <summary>The last step that the amount has reached. An amount below the first one gets the last picture.</summary>
    private static int StepOf(int amount, List<int> steps)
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
