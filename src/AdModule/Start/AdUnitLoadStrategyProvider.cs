namespace EmberwickGames.Ads.Internal;

/// <summary>Knows which generation of loading is in force. Ask each time: it changes when the backend is silent at the start.</summary>
internal sealed class AdUnitLoadStrategyProvider
{
    /// <summary>Tells the old and the new one, also when they are equal.</summary>
    public event Action<AdUnitLoadStrategy, AdUnitLoadStrategy>? StrategyChanged;

    public AdUnitLoadStrategy Current { get; private set; } = AdUnitLoadStrategy.Pooling_v2_6;

    /// <summary>Whether the newer generation has given way to the older.</summary>
    public bool HasFallenBack { get; private set; }

    public void SetStrategy(AdUnitLoadStrategy strategy)
    {
        var previous = Current;
        Current = strategy;
        HasFallenBack = (previous, strategy) == (AdUnitLoadStrategy.Pooling_v3_0, AdUnitLoadStrategy.Pooling_v2_6);
        StrategyChanged?.Invoke(previous, strategy);
    }

    /// <param name="number">One that names no strategy changes nothing.</param>
    public void ApplyConfiguredStrategy(int number)
    {
        if (Enum.IsDefined((AdUnitLoadStrategy)number))
        {
            Current = (AdUnitLoadStrategy)number;
        }
    }
}
