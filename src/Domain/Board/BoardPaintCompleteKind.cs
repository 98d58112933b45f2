namespace Lexora.Gameplay.Domain;

/// <summary>What happened when a full row of words was painted with one color.</summary>
public enum BoardPaintCompleteKind
{
    Gather = 0,
    Reset = 1,
}
