namespace Lexora.Gameplay.Domain;

/// <summary>
/// The result after the player has painted enough words for a full row. Either the words were gathered in one row, or
/// their paint was cleared.
/// </summary>
public enum BoardPaintCompleteKind
{
    Gather = 0,
    Reset = 1,
}
