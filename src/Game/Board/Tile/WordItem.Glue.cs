using Lexora.Gameplay.Domain;

namespace Lexora.Gameplay;

/// <summary>The tiles to which this one is glued.</summary>
public sealed partial class WordItem
{
    private readonly List<int> linkedSequenceIndices = [];

    public bool IsGlued { get; private set; }

    public int GluedGroupId { get; private set; } = -1;

    public IReadOnlyList<int> LinkedSequenceIndices => linkedSequenceIndices;

    public void SetGluedRuntimeData(
        int groupId, IEnumerable<int>? linkedSequenceIndices, List<GluedDirection> directions, bool instant, bool waitForLevelStart)
    {
    }

    public void ClearGluedRuntimeData(bool instant)
    {
    }

    public void Link(bool isLinked, List<GluedDirection> directions, bool instant)
    {
    }

    public void SetGlueDrag(bool isDragging)
    {
    }

    public bool IsLinkedWith(WordItem? other) =>
        IsGlued && other != null && other != this && linkedSequenceIndices.Contains(other.SequenceIndex);
}
