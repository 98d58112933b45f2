using System.Numerics;
using Lexora.Engine;

namespace Lexora.Gameplay;

public sealed partial class WordItem
{
    public void OnPointerDown(PointerEvent press)
    {
    }

    public void OnDrag(PointerEvent move)
    {
    }

    public void OnPointerUp(PointerEvent release)
    {
    }

    public void OnPointerLost() => ForceDrop();

    public bool CanDrag() => !IsRevealed && !IsBoardedAndLocked();

    public bool IsBoardedAndLocked() => IsBoarded && RemainingPlanks > 0;

    public bool CanAcceptDropOn(WordItem? targetWord) =>
        targetWord != null && targetWord != this && CanDrag() && targetWord.CanDrag() && (IsGlued || !targetWord.IsGlued);

    /// <summary>Whether the player carries a glued group by this tile.</summary>
    public bool IsGroupedDragLead() => dragData is { isDragging: true, groupedWords.Count: > 1 };

    public void SetDraggable(bool isDraggable) => currentWordState = isDraggable ? WordState.None : WordState.Dragging;

    public void StartDragOperation(PointerEvent press)
    {
    }

    public void EndDragOperation(WordItem swapWord, bool validDrop, WordItem? targetWord)
    {
    }

    /// <summary>Brings a carried tile home when the player leaves the game.</summary>
    public void ForceDrop()
    {
    }

    /// <summary>Sends the carried tile, or its whole group, back to where it was.</summary>
    public void ResetGroupedDragToOriginalState()
    {
    }

    /// <summary>Lets the group go: each of its tiles can be picked up again.</summary>
    public void FinalizeGroupedDragState()
    {
    }

    public void ResetToPosition(Vector2 position, SceneObject parent, Action? onComplete = null) => PerformBasicMoveAnimation(position, parent, onComplete);
}
