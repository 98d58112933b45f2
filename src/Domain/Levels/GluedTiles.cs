namespace Lexora.Gameplay.Models;

/// <summary>The words of a glued group. The level's shift is added to each index.</summary>
public class GluedTiles
{
    public List<int> g = [];
}
