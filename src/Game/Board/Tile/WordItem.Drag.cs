namespace Lexora.Gameplay;

/// <content>Pointer input: dragging, dropping and painting.</content>
public sealed partial class WordItem
{
    /// <summary>Max distance of a movement that still counts as a click on the tile or its tooltip badge.</summary>
    private const float TapTolerance = 12;

    /// <summary>
    /// If the pointer is farther away than this at the start of a drag, the tile is animated to it instead of jumping.
    /// </summary>
    private const float JumpThreshold = 60;

    private PointerEvent? pressOnTooltip;

    /// <summary>
    /// No drag threshold, so that a tile follows the pointer from the first movement. On color levels, tiles can't be
    /// dragged.
    /// </summary>
    float IPointerDrag.DragThreshold => IsColorLevel ? float.PositiveInfinity : 0;

    bool IPointerHover.ShowsHand => CanDrag();

    public void OnPointerDown(PointerEvent press)
    {
        pressOnTooltip = HasBadgeAt(press.Position) ? press : null;
        if (pressOnTooltip == null)
        {
            Press(press);
        }
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pressOnTooltip is { } press && Vector2.Distance(press.Position, pointer.Position) > TapTolerance)
        {
            pressOnTooltip = null;
            Press(press);
        }

        if (!dragData.isDragging || !CanDrag())
        {
            return;
        }

        var target = parentCanvas!.Box.ToLocal(pointer.Position) + dragData.dragOffset;
        if (GameManager.Instance.CurrentGameState == GameState.ExtraCategory)
        {
            target.Y = Box.Position.Y;
        }

        if (!dragData.hasMoved && Vector2.Distance(Box.Position, target) > JumpThreshold)
        {
            // The press was handled late and the pointer has moved on. Animate the tile to the pointer instead of
            // letting it jump.
            DragGroup.ToList().ForEach(tile => tile.face.AnimateFromOffset(Box.Position - target));
        }

        dragData.hasMoved = true;
        var movement = target.X - Box.Position.X;
        foreach (var (tile, offset) in DragGroup.Zip(dragData.groupedRelativeOffsets ?? [Vector2.Zero]))
        {
            tile.face.LeanAgainst(movement);
            tile.Box.Position = target + offset;
        }

        UpdateHover();
    }

    public void OnPointerUp(PointerEvent release)
    {
        if (pressOnTooltip != null)
        {
            pressOnTooltip = null;
            wordIconTooltip.OnClick();
            return;
        }

        if (dragData.isDragging && Vector2.Distance(Box.Position, dragData.originalPosition) < TapTolerance)
        {
            // The player clicked the tile instead of dragging it, so show that it can be dragged.
            var clicked = DragGroup.ToList();
            EndDragOperation(this, validDrop: false, targetWord: null);
            clicked.ForEach(word => word.face.PlayDragHint(GridPosition.X > 0 ? -1 : 1));
        }
        else if (dragData.isDragging && FindDrop() is { } drop)
        {
            // Only a valid swap costs a move.
            EndDragOperation(drop.Tile, WordManager.Instance.CanSwap(drop.Tile, drop.Target), drop.Target);
        }
        else
        {
            // Mark the move as invalid if the tile was dropped on another one. Otherwise, only move it back.
            EndDragOperation(this, false, DragGroup.Select(TileUnder).FirstOrDefault(static under => under != null));
        }
    }

    public void OnPointerCancel()
    {
        pressOnTooltip = null;
        ForceDrop();
    }

    /// <summary>Raises the tile and those glued to it.</summary>
    public void OnPointerEnter()
    {
        if (CanDrag() && Object.Stage!.Pointer.ShowsHoverOn(Object))
        {
            SetHovered(true);
        }
    }

    public void OnPointerExit() => SetHovered(false);

    public bool CanDrag() => !IsRevealed && !IsBoardedAndLocked();

    public bool IsBoardedAndLocked() => IsBoarded && RemainingPlanks > 0;

    /// <summary>
    /// Whether this tile can be swapped with the target. A single tile can't replace part of a glued group.
    /// </summary>
    public bool CanAcceptDropOn(WordItem? targetWord) =>
        targetWord != null
        && targetWord != this
        && !IsRevealed
        && targetWord.CanDrag()
        && (IsGlued || !targetWord.IsGlued);

    /// <summary>Whether the player is dragging a glued group by this tile.</summary>
    [Unused]
    public bool IsGroupedDragLead() => dragData is { isDragging: true, groupedWords.Count: > 1 };

    public void SetDraggable(bool isDraggable) => currentWordState = isDraggable ? WordState.None : WordState.Dragging;

    public void StartDragOperation(PointerEvent press)
    {
        Log.Detail($"[WordItem] StartDragOperation: Starting drag for word '{WordText}'");
        StopAllTweens();
        dragData = new()
        {
            isDragging = true,
            originalPosition = Box.Position,
            originalParent = Object.Parent,
            dragOffset = Box.Position - parentCanvas!.Box.ToLocal(press.Position),
        };
        PickUp(LinkedTiles());
        WordManager.Instance.OnBeginDrag(this);
        EventManager.Instance.Notify(new WordDragStartedEvent(this, GridIndex));
        foreach (var tile in DragGroup)
        {
            tile.PlayDragAnimation(WordDragState.Dragging);
            tile.animationController.PlayStartDraggingAnimation();
        }

        AudioService.PlaySFX("tile_picked");
    }

    /// <param name="swapWord">
    /// The tile of the dragged group that is above <paramref name="targetWord"/>. Only used if the drop is valid.
    /// </param>
    /// <param name="targetWord">The tile that was dropped on, or null.</param>
    public void EndDragOperation(WordItem swapWord, bool validDrop, WordItem? targetWord)
    {
        if (!dragData.isDragging || !CanDrag())
        {
            Log.Info($"[WordItem] EndDragOperation: Cannot end drag for word '{WordText}'");
            return;
        }

        var dragged = DragGroup.ToList();
        var isRefused = !validDrop && targetWord != null;
        StopDragging();
        EventManager.Instance.Notify(new WordDragEndedEvent(this, GridIndex, validDrop));
        if (validDrop && targetWord != null)
        {
            EventManager.Instance.Notify(new MoveMadeEvent());
            EventManager.Instance.Notify(new SwapWordsEvent(this, swapWord, targetWord, true));
        }
        else
        {
            ResetGroupedDragToOriginalState();
        }

        FinalizeGroupedDragState();
        if (isRefused)
        {
            dragged.ForEach(static tile => tile.PlayRefusedAnimation());
        }

        AudioService.PlaySFX(isRefused ? "tile_refused" : "tile_drop");
    }

    /// <summary>Cancels a drag and returns the tile to its position.</summary>
    public void ForceDrop()
    {
        if (dragData.isDragging)
        {
            StopDragging();
            ResetGroupedDragToOriginalState();
            FinalizeGroupedDragState();
        }
    }

    private void Press(PointerEvent press)
    {
        if (IsColorLevel && MarkersManager.Instance.FindWord(press.Position) != null)
        {
            // The pointer may be on another word that is moving over this tile, so the manager finds the pressed word.
            MarkersManager.Instance.OnWordPressed(press);
        }
        else if (!CanDrag())
        {
            Log.Info(
                $"[WordItem] OnPointerDown: Cannot drag word '{WordText}' (revealed: {IsRevealed}, boarded: {IsBoarded})"
            );
            if (!IsRevealed)
            {
                PlayRefusedAnimation();
                AudioService.PlaySFX("tile_refused");
            }
        }
        else if (
            !IsColorLevel
            && (LinkedTiles() ?? [this]).TrueForAll(static tile => tile.currentWordState != WordState.Dragging)
        )
        {
            StartDragOperation(press);
        }
    }

    private void SetHovered(bool isHovered) =>
        (LinkedTiles() ?? [this]).ForEach(tile => tile.face.SetHovered(isHovered));

    private void StopDragging()
    {
        dragData.isDragging = false;
        canvasGroup.BlocksPointer = true;
        ClearHover();
        WordManager.Instance.OnEndDrag(this);
    }
}
