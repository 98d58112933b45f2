namespace Lexora.Configs;

/// <summary>Location and size of the level collection for one language.</summary>
public sealed class LevelCollectionData
{
    [Unused]
    public string id = "";

    public string language = "";
    public string baseUrl = "";
    public int totalLevels;
}
