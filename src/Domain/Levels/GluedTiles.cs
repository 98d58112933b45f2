namespace Lexora.Gameplay.Models;

/// <summary>The words of one glued group, each index plus the level's shift.</summary>
public class GluedTiles
{
    public List<int> g = [];
}
