namespace Lexora.Configs;

/// <summary>How a hint chooses its two words.</summary>
public enum HintSelectionMode
{
    Random = 1,
    Intelligent,
}
