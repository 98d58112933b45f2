namespace EmberwickGames.Ads.Internal;

/// <summary>
/// The active loading strategy. Read it each time, because the module can fall back from v3.0 to v2.6 while it starts.
/// </summary>
internal sealed class AdUnitLoadStrategyProvider
{
    /// <summary>
    /// Raised by <see cref="SetStrategy"/> with the previous and the new strategy, even if they are equal.
    /// </summary>
    public event Action<AdUnitLoadStrategy, AdUnitLoadStrategy>? StrategyChanged;

    public AdUnitLoadStrategy Current { get; private set; } = AdUnitLoadStrategy.Pooling_v2_6;

    /// <summary>
    /// Whether ad loading has fallen back from control by the backend (v3.0) to the game's settings (v2.6).
    /// </summary>
    public bool HasFallenBack { get; private set; }

    public void SetStrategy(AdUnitLoadStrategy strategy)
    {
        var previous = Current;
        Current = strategy;
        HasFallenBack = (previous, strategy) == (AdUnitLoadStrategy.Pooling_v3_0, AdUnitLoadStrategy.Pooling_v2_6);
        StrategyChanged?.Invoke(previous, strategy);
    }

    /// <param name="number">Number of an <see cref="AdUnitLoadStrategy"/>. Invalid numbers are ignored.</param>
    public void ApplyConfiguredStrategy(int number)
    {
        if (Enum.IsDefined((AdUnitLoadStrategy)number))
        {
            Current = (AdUnitLoadStrategy)number;
        }
    }
}
