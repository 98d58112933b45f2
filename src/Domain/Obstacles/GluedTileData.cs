namespace Lexora.Gameplay.Domain;

/// <summary>A word of a glued group, and the sides on which it is glued.</summary>
public sealed class GluedTileData(int sequenceIndex = 0, IEnumerable<GluedDirection>? directions = null)
{
    public int sequenceIndex = sequenceIndex;
    public List<GluedDirection> directions = [.. directions ?? []];
}
