namespace Lexora.Gameplay.Domain;

/// <summary>A changed cell, with the word that it contains now.</summary>
public readonly record struct BoardCellChange(int GridIndex, int SequenceIndex, BoardChangeKind Kind);
