using System.Numerics;
using Lexora.Engine;
using Lexora.Gameplay.Grid;

namespace Lexora.Gameplay;

/// <summary>The ways in which a tile comes to a place, in the frame of the grid.</summary>
public sealed partial class WordItem
{
    public void SetPositionImmediate(Vector2 position, SceneObject? parent)
    {
        if (parent != null)
        {
            Object.SetParent(parent);
        }

        Box.Position = position;
    }

    public void MoveToPosition(Vector2 position, SceneObject? parent, bool playAnimation, Action? onComplete = null)
    {
        SetPositionImmediate(position, parent);
        onComplete?.Invoke();
    }

    /// <summary>Settles a dropped tile.</summary>
    public void PerformBasicMoveAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null) =>
        MoveToPosition(position, parent, playAnimation: false, onComplete);

    /// <summary>Makes room for another tile. Answers how long that takes.</summary>
    public float SwapToPosition(Vector2 position, SceneObject? parent, TileSwapDirection swapDirection, Action? onComplete = null) =>
        PerformSwapMoveAnimation(position, parent, onComplete);

    public float PerformSwapMoveAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        MoveToPosition(position, parent, playAnimation: false, onComplete);
        return 0;
    }

    /// <summary>Slides onto the tile with which a picture category merges.</summary>
    public void SlideToPosition(Vector2 position, SceneObject? parent, Action? onComplete = null) =>
        PerformSlideMoveAnimation(position, parent, onComplete);

    public void PerformSlideMoveAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null) =>
        MoveToPosition(position, parent, playAnimation: false, onComplete);

    /// <summary>Falls into a gap.</summary>
    public void FillToPosition(Vector2 position, SceneObject? parent, bool playAnimation, Action? onComplete = null) =>
        MoveToPosition(position, parent, playAnimation, onComplete);

    public void PerformFillAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null) =>
        MoveToPosition(position, parent, playAnimation: false, onComplete);

    public void PlaceNewTile(Vector2 position, SceneObject? parent, bool playAnimation) => SetPositionImmediate(position, parent);

    public void PlaceIconTile(Vector2 position, SceneObject? parent, Action? onComplete = null) =>
        MoveToPosition(position, parent, playAnimation: false, onComplete);

    public void MoveToPositionForExtraCategoryModeReveal(Vector2 position, SceneObject? parent) => SetPositionImmediate(position, parent);
}
