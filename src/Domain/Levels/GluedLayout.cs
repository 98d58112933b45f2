namespace Lexora.Gameplay.Models;

/// <summary>The glued groups of one starting layout.</summary>
public class GluedLayout
{
    public List<GluedTiles> l = [];
}
