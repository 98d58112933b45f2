namespace Lexora.Services;

/// <summary>Changes how many hints an advert gives.</summary>
public sealed class HintRewardConfigUpdater : ConfigsUpdater
{
    private static readonly int[] Amounts = [3, 9, 30, 50, 99];

    protected override string Value => $"{Settings.HintsPerRewardedAd}";

    /// <summary>What is none of them is followed by the first, as the last is.</summary>
    protected override void SelectNextValue() =>
        Settings.HintsPerRewardedAd = Amounts[
            (Array.IndexOf(Amounts, Settings.HintsPerRewardedAd) + 1) % Amounts.Length
        ];
}
