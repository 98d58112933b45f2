namespace Lexora.Gameplay.Models;

/// <summary>
/// The words of a glued group. Each index is stored with the level's shift key added, see
/// <see cref="StartingSequences.ComputeShiftKey"/>.
/// </summary>
public class GluedTiles
{
    public List<int> g = [];
}
