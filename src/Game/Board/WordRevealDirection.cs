namespace Lexora.Configs;

/// <summary>The side from which a found row lights up.</summary>
public enum WordRevealDirection
{
    Left,
    Right,
}
