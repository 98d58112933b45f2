namespace Lexora.Gameplay.Models;

/// <summary>The glued groups of one arrangement.</summary>
public class GluedLayout
{
    public List<GluedTiles> l = [];
}
