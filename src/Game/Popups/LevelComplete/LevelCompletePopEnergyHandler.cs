namespace Lexora.Popups;

/// <summary>Shows the remaining moves of a completed level and their conversion to coins.</summary>
public sealed class LevelCompletePopEnergyHandler : Component
{
    internal const string ENERGY = "Energy";
    internal const string ENERGY_COUNT = "EnergyCount";

    /// <summary>Duration of the conversion of a single move to coins, in seconds.</summary>
    private const float barDrainDuration = 0.25f;

    /// <summary>Seconds by which each additional move prolongs the conversion to coins.</summary>
    private const float TimePerMove = 0.13f;

    /// <summary>Max duration of the conversion of all moves to coins, in seconds.</summary>
    private const float MaxDrainTime = 2.2f;

    /// <summary>
    /// Max number of steps in which the moves are converted to coins. More steps would be too fast to see, and would
    /// slow down the game.
    /// </summary>
    private const int MaxSteps = 200;

    /// <summary>
    /// Easing of the conversion of moves to coins. It starts slowly, so that the first moves can be seen one by one,
    /// and then accelerates.
    /// </summary>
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

    /// <summary>Duration of the conversion of the remaining moves to coins, in seconds.</summary>
    internal static float DrainTime =>
        Math.Min(MaxDrainTime, barDrainDuration + (TimePerMove * (EnergyManager.Instance.CurrentEnergy - 1)));

    /// <summary>Number of moves that are converted to coins at the same time.</summary>
    internal static int Step => 1 + ((EnergyManager.Instance.CurrentEnergy - 1) / MaxSteps);

    /// <summary>Called when moves are converted to coins, with the position from which a coin should fly.</summary>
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

        var full = bar.Value;
        var moves = EnergyManager.Instance.CurrentEnergy;
        var counter = energyBarRoot.Find<EnergyCounter>()!;
        var left = moves;
        var step = Step;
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

    /// <summary>
    /// Returns the position where a flying coin starts: the end of the bar's filled part.
    /// </summary>
    private Vector2 GetMoveStartPosition()
    {
        var bar = energyBar.ProgressBar!.Box.CanvasRect;
        var filled = energyBar.ProgressBar.Value * bar.Width;
        return new(Locally.IsRightToLeft ? bar.Right - filled : bar.Left + filled, bar.MidY);
    }

    /// <summary>Stops the conversion of moves to coins when the player continues early.</summary>
    public void StopDraining() => Tween.Kill(this);
}
