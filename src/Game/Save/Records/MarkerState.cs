namespace Lexora.Configs;

/// <summary>The words that a marker of a colour level has painted.</summary>
public sealed class MarkerState
{
    public int index;
    public List<MarkerSelectedWordsState>? selectedWords;
    public bool isCompleted;
}
