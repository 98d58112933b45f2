namespace Lexora.Configs;

/// <summary>Position of the hint button below the board.</summary>
public enum HintButtonPlacement
{
    Right,
    Center,
}
