namespace Lexora.Services;

/// <summary>Changes the number of hints for watching an ad.</summary>
public sealed class HintRewardConfigUpdater : ConfigsUpdater
{
    private static readonly int[] Amounts = [3, 9, 30, 50, 99];

    protected override string Value => $"{Settings.HintsPerRewardedAd}";

    /// <summary>
    /// Selects the next amount in the list. After the last amount or an unknown one, selects the first.
    /// </summary>
    protected override void SelectNextValue() =>
        Settings.HintsPerRewardedAd = Amounts[
            (Array.IndexOf(Amounts, Settings.HintsPerRewardedAd) + 1) % Amounts.Length
        ];
}
