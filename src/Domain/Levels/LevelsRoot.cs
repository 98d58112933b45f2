namespace Lexora.Gameplay.Models;

/// <summary>The root object of a collection that is stored as a JSON object.</summary>
public class LevelsRoot
{
    public LevelCollectionData? levelCollectionData;
}
