namespace Lexora.Gameplay.Models;

/// <summary>A starting layout: the sequence index of the word in each cell, in grid order.</summary>
public class LevelSequence
{
    public string name = "";

    /// <summary>
    /// Whether the layout is stored with a shift key, in <see cref="l"/> instead of <see cref="data"/>.
    /// </summary>
    public bool useEncryption;

    public List<int> data = [];

    /// <summary>
    /// The layout as stored, with the level's shift key added to each index. See
    /// <see cref="StartingSequences.ComputeShiftKey"/>.
    /// </summary>
    public List<int> l = [];

    public LevelSequence() { }

    public LevelSequence(string name, IEnumerable<int> indices)
    {
        this.name = name;
        data = [.. indices];
        l = [.. data];
    }
}
