using Lexora.Engine;

namespace Lexora.UI;

/// <summary>The moves left as a number.</summary>
public sealed class EnergyCounter : Component
{
    public void Refresh(int moves)
    {
    }
}
