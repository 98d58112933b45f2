namespace Lexora.Gameplay.Domain;

/// <summary>One changed cell, with the word that is in it now.</summary>
public readonly record struct BoardCellChange(int GridIndex, int SequenceIndex, BoardChangeKind Kind);
