namespace Lexora.Configs;

/// <summary>The side from which a completed row is revealed.</summary>
public enum WordRevealDirection
{
    Left,
    Right,
}
