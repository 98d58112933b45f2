using Lexora.Engine;

namespace Lexora.Gameplay;

/// <summary>The planks over a tile, and the screwdriver that takes one off another.</summary>
public sealed partial class WordItem
{
    private readonly List<int> screwdriverIndices = [];

    public bool IsBoarded { get; private set; }

    public int RemainingPlanks { get; private set; }

    /// <summary>The screwdrivers that hold the planks of this tile.</summary>
    public IReadOnlyList<int> ScrewdriverIndices => screwdriverIndices;

    public bool HasScrewdriver { get; private set; }

    /// <summary>Whether the screwdriver was released and its work is due.</summary>
    public bool WasUnscrewed { get; private set; }

    public bool ScrewdriverCollected { get; set; }

    public int TargetBoardedWordIndex { get; private set; } = -1;

    public void SetBoardedRuntimeData(int planks, IEnumerable<int>? boardIndices, bool init, bool instant, bool waitForLevelStart)
    {
    }

    public void ClearBoardedRuntimeData(bool init, bool instant)
    {
    }

    public void SetBoarded(bool boarded, IReadOnlyList<int> plankIndices, bool init, bool instant)
    {
    }

    public void ShowBoardedSections(bool show, bool instant)
    {
    }

    public void TryUnboard(int index)
    {
    }

    public SceneObject? GetPlankTarget(int index) => null;

    public void SetScrewdriverRuntimeData(
        int targetBoardedWordIndex, int screwdriverIndex, SceneObject? plankTarget, bool instant, bool waitForLevelStart)
    {
    }

    public void ClearScrewdriverRuntimeData(bool instant)
    {
    }

    public void SetScrewdriver(bool hasScrewdriver, int screwdriverIndex, int targetBoardedWordIndex, SceneObject? targetPlank, bool instant)
    {
    }

    public void SetScrewdriverAnchor(SceneObject? anchorTarget)
    {
    }

    public void TryUnscrewAnimationEvent()
    {
    }

    public void OnUnscrewComplete(int screwdriverIndex, int targetBoardedWordIndex)
    {
    }

    /// <summary>Whether no screwdriver of the tile is at work.</summary>
    public bool CanRemoveWord() => true;
}
