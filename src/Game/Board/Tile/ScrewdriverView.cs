using Lexora.Engine;
using Lexora.Managers;

namespace Lexora.Screwdriver;

/// <summary>The screwdriver on a tile, which flies to its plank when the tile's category is found.</summary>
public sealed class ScrewdriverView : Component
{
    public int ScrewdriverIndex { get; private set; } = -1;

    public int TargetBoardedWordIndex { get; private set; } = -1;

    public SceneObject? TargetPlank { get; private set; }

    public SceneObject? TargetAnchor { get; private set; }

    /// <summary>Called once, with the screwdriver and the boarded word, when the plank comes off.</summary>
    public Action<int, int>? OnUnscrew { get; private set; }

    public void SetScrewdriver(bool hasScrewdriver, int screwdriverIndex, int targetBoardedWordIndex, SceneObject? targetPlank, bool instant)
    {
    }

    public void SetTargetPlank(SceneObject? targetPlank) => TargetPlank = targetPlank;

    public void SetTargetAnchor(SceneObject? targetAnchor) => TargetAnchor = targetAnchor;

    public void Unscrew(IReadOnlyList<GridDirection> directions, Action<int, int> onComplete) => OnUnscrew = onComplete;
}
