using Lexora.Engine;

namespace Lexora.UI;

/// <summary>The moves left, above the board.</summary>
public sealed class EnergyTopUIView : Component
{
    public void Refresh(int energy, int totalEnergy, bool instant, bool mistake)
    {
    }

    /// <summary>New moves have arrived at the bar and may be shown.</summary>
    public void HandleParticleCollision()
    {
    }
}
