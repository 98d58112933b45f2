namespace Lexora.Configs;

/// <summary>Method by which the two words of a hint are chosen.</summary>
public enum HintSelectionMode
{
    Random = 1,
    Intelligent,
}
