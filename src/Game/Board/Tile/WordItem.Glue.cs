namespace Lexora.Gameplay;

/// <content>Connections to the tiles that this one is glued to.</content>
public sealed partial class WordItem
{
    private const float glueInitialDelay = 1;

    private readonly List<int> linkedSequenceIndices = [];
    private List<GluedDirection> currentLinkedDirections = [];
    private Tween? waitingForLink;

    public bool IsGlued { get; private set; }

    public int GluedGroupId { get; private set; } = -1;

    [Unused]
    public IReadOnlyList<int> LinkedSequenceIndices => linkedSequenceIndices;

    /// <param name="waitForLevelStart">Whether to show the glue only after the level start animation.</param>
    public void SetGluedRuntimeData(
        int groupId,
        IEnumerable<int>? linkedSequenceIndices,
        List<GluedDirection> directions,
        bool instant,
        bool waitForLevelStart
    )
    {
        GluedGroupId = groupId;
        IsGlued = true;
        currentLinkedDirections = directions;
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
        IsGlued = false;
        GluedGroupId = -1;
        currentLinkedDirections = [];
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

        var top = updatedLinks.Contains(GluedDirection.Up);
        var bottom = updatedLinks.Contains(GluedDirection.Down);
        if (isMore)
        {
            animationController.LinkTrigger(top, bottom);
        }
        else
        {
            animationController.UnlinkTrigger(top, bottom);
        }
    }

    /// <summary>
    /// Updates the glue at the start or end of a drag. If the glue is still waiting for its delayed animation, it
    /// appears immediately.
    /// </summary>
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
