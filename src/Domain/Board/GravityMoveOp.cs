namespace Lexora.Gameplay.Domain;

/// <summary>A visible word that fell into an empty cell.</summary>
public readonly record struct GravityMoveOp(int SequenceIndex, int FromGridIndex, int ToGridIndex);
