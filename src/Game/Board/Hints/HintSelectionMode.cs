namespace Lexora.Configs;

/// <summary>How the two words of a hint are chosen.</summary>
public enum HintSelectionMode
{
    Random = 1,
    Intelligent,
}
