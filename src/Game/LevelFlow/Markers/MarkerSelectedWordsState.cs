namespace Lexora.Configs;

/// <summary>A painted word.</summary>
public sealed class MarkerSelectedWordsState
{
    public string word = "";
    public bool isHinted;
}
