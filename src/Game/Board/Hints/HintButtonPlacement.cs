namespace Lexora.Configs;

/// <summary>Where the hint button stands in a level.</summary>
public enum HintButtonPlacement
{
    Right,
    Center,
}
