namespace Lexora.Configs;

/// <summary>The levels of one language: where they come from and how many there are.</summary>
public sealed class LevelCollectionData
{
    [Unused]
    public string id = "";

    public string language = "";
    public string baseUrl = "";
    public int totalLevels;
}
