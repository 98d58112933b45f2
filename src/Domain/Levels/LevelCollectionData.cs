/*
 * Carries a collection's levels in a public, changeable list, with defaults for keys that its JSON
 * leaves out.
 */
namespace Lexora.Gameplay.Models;

/// <summary>A named collection of levels.</summary>
public class LevelCollectionData
{
    public string collectionName = "Level Collection";
    public string description = "";
    public List<Level> levels = [];

    public string CollectionName => collectionName;

    public string Description => description;
}
