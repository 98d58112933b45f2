namespace Lexora.Gameplay.Domain;

/// <summary>A visible word that fell.</summary>
public readonly record struct GravityMoveOp(int SequenceIndex, int FromGridIndex, int ToGridIndex);
