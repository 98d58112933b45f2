using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>The moves that are left in the level.</summary>
public sealed partial class EnergyManager : SceneSingleton<EnergyManager>
{
    /// <summary>-1 is without limit.</summary>
    public int CurrentEnergy { get; private set; } = -1;
}
