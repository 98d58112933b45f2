namespace Lexora.Gameplay.Models;

/// <summary>The outer object of a collection that is stored as an object.</summary>
public class LevelsRoot
{
    public LevelCollectionData? levelCollectionData;
}
