using Lexora.Gameplay;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>The moves that are left in the level. -1 is without limit.</summary>
public sealed partial class EnergyManager : SceneSingleton<EnergyManager>
{
    public int CurrentEnergy { get; set; } = -1;

    public int TotalEnergy { get; set; } = -1;

    public bool IsEnergyEnabled => false;

    public int UnlockLevel => 0;

    /// <summary>Whether the main game has come to the level from which moves are counted.</summary>
    public bool Unlocked => false;

    public bool FTUECompleted => SaveManager.IsEnergyFTUECompleted;

    public void Initialize(int startingEnergy, int totalEnergy)
    {
    }

    /// <summary>Pays for a move. False when it was the last and the level goes on.</summary>
    public bool TryConsumeEnergy(int amount) => true;

    /// <summary>Whether there are moves left afterwards.</summary>
    public bool ConsumeEnergy(int amount) => true;

    public void AddEnergy(int amount)
    {
    }
}
