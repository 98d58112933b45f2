namespace Lexora.Popups;

/// <summary>The moves that were left in a won level, and how they turn into coins.</summary>
public sealed class LevelCompletePopEnergyHandler : Component
{
    internal const string ENERGY = "Energy";
    internal const string ENERGY_COUNT = "EnergyCount";

    private const float barDrainDuration = 0.25f;

    private readonly SceneObject energyBarRoot;
    private readonly EnergyBar energyBar;

    public LevelCompletePopEnergyHandler()
    {
        var bar = EnergyBar.Build(160);
        energyBar = bar.Get<EnergyBar>()!;
        energyBarRoot = new("Moves") { Box.Sized(400, 112), bar };
    }

    public SceneObject View => energyBarRoot;

    public void Initialize(Animator animator)
    {
        Tween.Kill(this);
        var energy = EnergyManager.Instance;
        animator.Set(ENERGY, energy.Unlocked);
        animator.Set(ENERGY_COUNT, energy.CurrentEnergy);
        energyBarRoot.Active = energy.Unlocked;
        if (energy.Unlocked)
        {
            energyBarRoot.Find<EnergyCounter>()!.Refresh(energy.CurrentEnergy);
            energyBar.Refresh(energy.CurrentEnergy, energy.TotalEnergy, instant: true, mistake: false);
        }
    }

    public void AnimateEnergyBarToZero()
    {
        Tween.Kill(this);
        if (EnergyManager.Instance.Unlocked && energyBar.ProgressBar is { } bar)
        {
            var (full, moves, counter) = (bar.Value, EnergyManager.Instance.CurrentEnergy, energyBarRoot.Find<EnergyCounter>()!);
            Tween.Run(
                this,
                barDrainDuration,
                part =>
                {
                    bar.Value = full * (1 - part);
                    counter.Refresh(moves == EnergyManager.Unlimited ? moves : (int)MathF.Round(moves * (1 - part)));
                },
                Ease.In,
                clock: Time.Unscaled);
        }
    }
}
