namespace Lexora.Configs;

/// <summary>Saved state of a marker in a color level, with the words that it has painted.</summary>
public sealed class MarkerState
{
    public int index;
    public List<MarkerSelectedWordsState>? selectedWords;
    public bool isCompleted;

    public void AddWord(string word, bool isHinted)
    {
        selectedWords ??= [];
        if (!selectedWords.Exists(painted => painted.word == word))
        {
            selectedWords.Add(new() { word = word, isHinted = isHinted });
        }
    }

    public void RemoveWord(string word) => selectedWords?.RemoveAll(painted => painted.word == word);
}
