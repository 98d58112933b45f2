namespace Lexora.Configs;

/// <summary>The saved part of the <see cref="LevelLoop"/> for one language.</summary>
public sealed class SavedLevelLoop
{
    public string language = "";
    public int baseTotalNormalLevels;
    public int newContentShift;
}
