namespace Lexora.Popups;

/// <summary>The moves that were left in a won level, and how they turn into coins.</summary>
public sealed class LevelCompletePopEnergyHandler : Component
{
    internal const string ENERGY = "Energy";
    internal const string ENERGY_COUNT = "EnergyCount";

    /// <summary>Seconds in which a single move turns, by how much each other makes it longer, and how long it may take at most.</summary>
    private const float barDrainDuration = 0.25f;
    private const float TimePerMove = 0.13f;
    private const float MaxDrainTime = 2.2f;

    /// <summary>More than so many at a time can't be seen, and would hold up the game.</summary>
    private const int MaxSteps = 200;

    /// <summary>The moves go one by one where there aren't too many, and ever quicker.</summary>
    private static readonly Ease DrainEase = Ease.FromPoints([new(0, 0, 0, 0.6f), new(1, 1, 1.3f, 0)]);

    private readonly SceneObject energyBarRoot;
    private readonly EnergyBar energyBar;

    public LevelCompletePopEnergyHandler()
    {
        var bar = EnergyBar.Build(hasWarning: false);
        energyBar = bar.Get<EnergyBar>()!;
        energyBarRoot = new("Moves") { Box.Sized(400, 112), bar };
    }

    public SceneObject View => energyBarRoot;

    /// <summary>Seconds in which the moves that are left go.</summary>
    internal static float DrainTime =>
        Math.Min(MaxDrainTime, barDrainDuration + (TimePerMove * (EnergyManager.Instance.CurrentEnergy - 1)));

    /// <summary>The moves that go together.</summary>
    internal static int Step => 1 + ((EnergyManager.Instance.CurrentEnergy - 1) / MaxSteps);

    /// <summary>Called for each step, with the place that it leaves.</summary>
    public Action<Vector2>? MoveDrained { get; set; }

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
        if (!EnergyManager.Instance.Unlocked || energyBar.ProgressBar is not { } bar)
        {
            return;
        }

        var (full, moves, counter) = (
            bar.Value,
            EnergyManager.Instance.CurrentEnergy,
            energyBarRoot.Find<EnergyCounter>()!
        );
        var (left, step) = (moves, Step);
        Tween.Run(
            this,
            DrainTime,
            part =>
            {
                for (; left > moves * (1 - part); left = Math.Max(0, left - step))
                {
                    MoveDrained?.Invoke(GetMoveStartPosition());
                    bar.Value = full * Math.Max(0, left - step) / moves;
                    counter.Refresh(Math.Max(0, left - step));
                }
            },
            DrainEase,
            clock: Time.Unscaled
        );
    }

    /// <summary>Where a move leaves for the coins without crossing the number: at the end of the bar, or at the bolt when they lie on its side.</summary>
    private Vector2 GetMoveStartPosition()
    {
        var bar = energyBar.ProgressBar!.Box.CanvasRect;
        return Locally.IsRightToLeft
            ? energyBarRoot.Find("Moves/Bolt")!.Box.CanvasCenter
            : new(bar.Left + (energyBar.ProgressBar.Value * bar.Width), bar.MidY);
    }

    /// <summary>Whoever goes on at once sees no more of it.</summary>
    public void StopDraining() => Tween.Kill(this);
}
