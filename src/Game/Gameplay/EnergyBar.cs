namespace Lexora.UI;

/// <summary>Shows the remaining moves as a bar that turns red when few are left.</summary>
public sealed partial class EnergyBar : VexSliderProgressBar
{
    /// <summary>
    /// Whether to explain the moves in place of the bar. True in the first level with limited moves, once the player
    /// has completed the tutorial for moves.
    /// </summary>
    private static bool ShouldExplainMoves =>
        EnergyManager.Instance.FTUECompleted
        && GameManager.Instance.CurrentGameType == GameType.MainGame
        && LevelManager.CurrentLevelIndex(GameType.MainGame) == EnergyManager.Instance.UnlockLevel;

    /// <param name="instant">Updates the bar without animations.</param>
    public void Refresh(int moves, int totalMoves, bool instant, bool mistake)
    {
        if (moves == EnergyManager.Unlimited && totalMoves == EnergyManager.Unlimited)
        {
            moves = totalMoves = 100;
        }

        var previous = CurrentProgress;
        SetProgress(moves, totalMoves, instant);
        colors.Set(INSTANT_ANIMATION_BOOL, instant);
        if (!instant && previous != -1)
        {
            PlayChange(moves - previous, mistake);
        }

        colors.Set(STATE_ANIMATION_INT, GetState(moves));
        explanation.Set(EXPLAINED_ANIMATION_BOOL, instant && moves == totalMoves && ShouldExplainMoves);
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
        moves >= TotalProgress ? Full
        : moves > ConfigController.Instance.GetConfig<EnergySystemSettings>().LowEnergyThreshold ? Middle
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
