using Vex.UI;

namespace Lexora.UI;

/// <summary>The moves left as a bar, which turns red for the last of them.</summary>
public sealed class EnergyBar : VexSliderProgressBar
{
    public void Refresh(int moves, int totalMoves, bool instant, bool mistake)
    {
    }
}
