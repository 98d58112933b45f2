namespace Lexora.Gameplay.Models;

/// <summary>
/// A starting layout: for each cell in grid order, the index of its word in the level's list of words.
/// </summary>
public class LevelSequence
{
    public string name = "";

    /// <summary>
    /// Whether the stored layout is obfuscated. It is then in <see cref="l"/> instead of <see cref="data"/>.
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
