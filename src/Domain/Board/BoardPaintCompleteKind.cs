namespace Lexora.Gameplay.Domain;

/// <summary>
/// The result of painting as many words as a row has with one color: they were gathered in a row, or their paint was
/// cleared.
/// </summary>
public enum BoardPaintCompleteKind
{
    Gather = 0,
    Reset = 1,
}
