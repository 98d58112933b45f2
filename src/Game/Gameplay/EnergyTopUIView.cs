namespace Lexora.UI;

/// <summary>
/// Shows the remaining moves above the board. When the player gets more moves, the number increases only after they
/// have flown to the counter.
/// </summary>
public sealed class EnergyTopUIView : Component, IEventObserver<EnergyChangedEvent>, IManualEventObserver
{
    /// <summary>
    /// Max seconds to wait for added moves to fly to the counter. After that, the number increases anyway.
    /// </summary>
    private const double MaxFlightTime = 5;

    private readonly Shape card = new(Bodies.Card(Mode.Normal));
    private int _currentEnergy;
    private Routine? flight;

    private EnergyCounter movesCounter => field ??= Object.Find<EnergyCounter>(includeInactive: true)!;

    private EnergyBar energyBar => field ??= Object.Find<EnergyBar>(includeInactive: true)!;

    public static SceneObject Build()
    {
        var view = new EnergyTopUIView();
        return new("Energy")
        {
            TopUIView.Middle,
            new BitmapCache(),
            view,
            new SceneObject("Card") { new BitmapCache(), view.card },
            EnergyBar.Build(),
        };
    }

    /// <summary>Applies the colors of a level type.</summary>
    public void ApplyTheme(Mode mode)
    {
        card.Body = Bodies.Card(mode);
        energyBar.Mode = mode;
    }

    public void Refresh(int energy, int totalEnergy, bool instant, bool mistake)
    {
        var isMore = energy > _currentEnergy;
        _currentEnergy = energy;
        if (isMore && !instant)
        {
            flight?.Stop();
            flight = Run(async token =>
            {
                await Frame.Delay(MaxFlightTime, token);
                HandleParticleCollision();
            });
            return;
        }

        movesCounter.Refresh(energy);
        energyBar.Refresh(energy, totalEnergy, instant, mistake);
    }

    /// <summary>Shows the new number of moves. Called when added moves have flown to the counter.</summary>
    public void HandleParticleCollision()
    {
        flight?.Stop();
        Refresh(_currentEnergy, EnergyManager.Instance.TotalEnergy, instant: false, mistake: false);
    }

    public void OnNotify(EnergyChangedEvent changed) =>
        Refresh(changed.currentEnergy, changed.totalEnergy, changed.instant, mistake: false);

    protected override void OnCreated() => EventManager.Instance.Subscribe(this);

    protected override void OnEnabled()
    {
        var energy = EnergyManager.Instance;
        if (energy.Unlocked)
        {
            Refresh(energy.CurrentEnergy, energy.TotalEnergy, instant: true, mistake: false);
        }
    }

    protected override void OnDestroyed() => EventManager.Instance.Unsubscribe(this);
}
