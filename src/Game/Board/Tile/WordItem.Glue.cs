namespace Lexora.Gameplay;

/// <content>The tiles to which this one is glued.</content>
public sealed partial class WordItem
{
    private const float glueInitialDelay = 1;

    private readonly List<int> linkedSequenceIndices = [];
    private List<GluedDirection> currentLinkedDirections = [];
    private Tween? waitingForLink;

    public bool IsGlued { get; private set; }

    public int GluedGroupId { get; private set; } = -1;

    public IReadOnlyList<int> LinkedSequenceIndices => linkedSequenceIndices;

    /// <param name="waitForLevelStart">Lets the tiles come onto the board first.</param>
    public void SetGluedRuntimeData(
        int groupId,
        IEnumerable<int>? linkedSequenceIndices,
        List<GluedDirection> directions,
        bool instant,
        bool waitForLevelStart
    )
    {
        (GluedGroupId, IsGlued, currentLinkedDirections) = (groupId, true, directions);
        this.linkedSequenceIndices.Clear();
        this.linkedSequenceIndices.AddRange(linkedSequenceIndices ?? []);
        waitingForLink?.Kill();
        if (waitForLevelStart)
        {
            waitingForLink = RunAfterDelay(glueInitialDelay, () => Link(true, directions, instant));
        }
        else
        {
            Link(true, directions, instant);
        }
    }

    public void ClearGluedRuntimeData(bool instant)
    {
        waitingForLink?.Kill();
        (IsGlued, GluedGroupId, currentLinkedDirections) = (false, -1, []);
        linkedSequenceIndices.Clear();
        Link(false, [], instant);
    }

    public void Link(bool isLinked, List<GluedDirection> directions, bool instant)
    {
        var isMore = glue.Link(isLinked, directions, out var updatedLinks, instant);
        if (updatedLinks.Count == 0 || instant || CategoryManager.Instance.IsCategoryFound(Category))
        {
            return;
        }

        var (top, bottom) = (updatedLinks.Contains(GluedDirection.Up), updatedLinks.Contains(GluedDirection.Down));
        if (isMore)
        {
            animationController.LinkTrigger(top, bottom);
        }
        else
        {
            animationController.UnlinkTrigger(top, bottom);
        }
    }

    /// <summary>A group that is picked up before it was joined joins at once.</summary>
    public void SetGlueDrag(bool isDragging)
    {
        glue.SetDragAnimation(isDragging);
        if (IsGlued && isDragging && waitingForLink is { IsRunning: true } waiting)
        {
            waiting.Kill();
            Link(true, currentLinkedDirections, instant: true);
        }
    }

    public bool IsLinkedWith(WordItem? other) =>
        IsGlued && other != null && other != this && linkedSequenceIndices.Contains(other.SequenceIndex);
}
