namespace Lexora.Gameplay.Domain;

/// <summary>One exchange of a gather: the painted word moves into the target row, the other leaves it.</summary>
public readonly record struct BoardPaintGatherSwap(
    int GathererGridIndex,
    int GathererSequenceIndex,
    int VacatorGridIndex,
    int VacatorSequenceIndex
);
