namespace Lexora.Gameplay.Domain;

/// <summary>What came of a colour painted on a whole row's worth of words.</summary>
public enum BoardPaintCompleteKind
{
    Gather = 0,
    Reset = 1,
}
