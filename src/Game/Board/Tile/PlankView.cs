using Lexora.Engine;

namespace Lexora.Screwdriver;

/// <summary>One plank over a tile.</summary>
public sealed class PlankView : Component
{
    /// <summary>The plank's number on its tile; -1 once it is off.</summary>
    public int PlankIndex { get; private set; } = -1;

    public void Init(int plankIndex, int sprite, float rotationAngle) => PlankIndex = plankIndex;

    public void SetPlank(bool active, bool instant)
    {
    }

    public void Unboard() => PlankIndex = -1;
}
