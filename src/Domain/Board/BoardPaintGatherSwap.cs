namespace Lexora.Gameplay.Domain;

/// <summary>A swap that moves a painted word into the target row and another word out of it.</summary>
public readonly record struct BoardPaintGatherSwap(
    int GathererGridIndex,
    int GathererSequenceIndex,
    int VacatorGridIndex,
    int VacatorSequenceIndex
);
