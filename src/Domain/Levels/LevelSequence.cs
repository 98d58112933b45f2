namespace Lexora.Gameplay.Models;

/// <summary>One starting arrangement: the sequence index of the word in each cell, in grid order.</summary>
public class LevelSequence
{
    public string name = "";

    /// <summary>Whether <see cref="l"/> is to be used in place of <see cref="data"/>.</summary>
    public bool useEncryption;

    public List<int> data = [];

    /// <summary>The arrangement as stored: every index plus the level's shift.</summary>
    public List<int> l = [];

    public LevelSequence() { }

    public LevelSequence(string name, IEnumerable<int> indices)
    {
        this.name = name;
        data = [.. indices];
        l = [.. data];
    }
}
