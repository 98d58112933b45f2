using Lexora.Configs;
using Lexora.Services;
using Vex.RemoteConfigs;
using Vex.UI;

namespace Lexora.UI;

/// <summary>The moves left as a bar, which turns red for the last of them.</summary>
public sealed partial class EnergyBar : VexSliderProgressBar
{
    private const int Unlimited = -1;

    private int _totalMoves;

    /// <summary>-1 until moves were shown for the first time.</summary>
    private int _currentMoves = -1;

    private EnergySystemSettings? energySettings;

    /// <param name="instant">Shows them without telling that they have changed.</param>
    public void Refresh(int moves, int totalMoves, bool instant, bool mistake)
    {
        if (moves == Unlimited && totalMoves == Unlimited)
        {
            moves = totalMoves = 100;
        }

        SetProgress(moves, totalMoves, instant);
        _totalMoves = totalMoves;
        colours.Set(INSTANT_ANIMATION_BOOL, instant);
        if (!instant && _currentMoves != -1)
        {
            PlayChange(moves - _currentMoves, mistake);
        }

        colours.Set(STATE_ANIMATION_INT, GetState(moves));
        _currentMoves = moves;
    }

    private void PlayChange(int change, bool mistake)
    {
        if (mistake)
        {
            changes.Trigger(MISTAKE_ANIMATION_TRIGGER);
        }
        else if (change < 0)
        {
            changes.Trigger(REMOVE_ANIMATION_TRIGGER);
        }
        else if (change > 0)
        {
            energyAdditionText.SetText($"+{change}");
            changes.Trigger(ADD_ANIMATION_TRIGGER);
        }
    }

    private int GetState(int moves) =>
        moves >= _totalMoves ? Full
        : moves > ConfigController.ConfigNullChecker(ref energySettings).LowEnergyThreshold ? Middle
        : Low;

    private void OnEnergyLow()
    {
        HapticsManager.Instance.PlayMediumImpact();
        AudioService.PlaySFX("energy_low_power");
    }

    private void OnEnergyAdded()
    {
        HapticsManager.Instance.PlayLightImpact();
        AudioService.PlaySFX("energy_add_bar_increase");
    }
}
