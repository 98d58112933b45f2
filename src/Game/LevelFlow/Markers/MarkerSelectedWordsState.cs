namespace Lexora.Configs;

/// <summary>Saved state of a painted word.</summary>
public sealed class MarkerSelectedWordsState
{
    public string word = "";
    public bool isHinted;
}
