namespace Lexora.Gameplay;

/// <content>The tile in the player's hand.</content>
public sealed partial class WordItem
{
    /// <summary>How far a press on the badge may wander before it is meant for the tile.</summary>
    private const float TapTolerance = 12;

    /// <summary>Farther than a hand comes in a frame.</summary>
    private const float JumpThreshold = 60;

    private PointerEvent? pressOnTooltip;

    /// <summary>A tile follows the pointer from the first move on.</summary>
    float IPointerDrag.Slack => 0;

    public void OnPointerDown(PointerEvent press)
    {
        pressOnTooltip = wordIconTooltip.ContainsPoint(press.Position) ? press : null;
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
            // The press came before the game could answer, and the pointer is far away by now.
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
            // The player clicked the tile instead of dragging it.
            var clicked = DragGroup.ToList();
            EndDragOperation(this, validDrop: false, targetWord: null);
            clicked.ForEach(word => word.face.PlayDragHint(GridPosition.X > 0 ? -1 : 1));
        }
        else if (dragData.isDragging && FindDrop() is var (tile, target))
        {
            // The rules have the last word, and they have it before the move is charged.
            EndDragOperation(tile, WordManager.Instance.CanSwap(tile, target), target);
        }
        else
        {
            // Over a tile that takes no other it is refused, and over none it is only put back.
            EndDragOperation(this, false, DragGroup.Select(TileUnder).FirstOrDefault(static under => under != null));
        }
    }

    public void OnPointerCancel()
    {
        pressOnTooltip = null;
        ForceDrop();
    }

    /// <summary>Glued tiles rise together. Nothing rises below a tile that is being dragged.</summary>
    public void OnPointerEnter()
    {
        if (CanDrag() && !Object.Stage!.Pointer.IsDown)
        {
            SetHovered(true);
        }
    }

    public void OnPointerExit() => SetHovered(false);

    public bool CanDrag() => !IsRevealed && !IsBoardedAndLocked();

    public bool IsBoardedAndLocked() => IsBoarded && RemainingPlanks > 0;

    /// <summary>A glued tile may go anywhere with its group; a single one never takes a tile out of another group.</summary>
    public bool CanAcceptDropOn(WordItem? targetWord) =>
        targetWord != null
        && targetWord != this
        && !IsRevealed
        && targetWord.CanDrag()
        && (IsGlued || !targetWord.IsGlued);

    /// <summary>Whether the player carries a glued group by this tile.</summary>
    public bool IsGroupedDragLead() => dragData is { isDragging: true, groupedWords.Count: > 1 };

    public void SetDraggable(bool isDraggable) => currentWordState = isDraggable ? WordState.None : WordState.Dragging;

    public void StartDragOperation(PointerEvent press)
    {
        Log.Info($"[WordItem] StartDragOperation: Starting drag for word '{WordText}'");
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

    /// <param name="swapWord">The carried tile that lies over the other.</param>
    /// <param name="targetWord">What the tile was dropped on; it refuses when the drop is not valid.</param>
    public void EndDragOperation(WordItem swapWord, bool validDrop, WordItem? targetWord)
    {
        if (!dragData.isDragging || !CanDrag())
        {
            Log.Info($"[WordItem] EndDragOperation: Cannot end drag for word '{WordText}'");
            return;
        }

        var (carried, isRefused) = (DragGroup.ToList(), !validDrop && targetWord != null);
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
            carried.ForEach(static tile => tile.PlayRefusedAnimation());
        }

        AudioService.PlaySFX(isRefused ? "tile_refused" : "tile_drop");
    }

    /// <summary>Brings a carried tile home when the player leaves the game.</summary>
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
        if (!CanDrag())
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
        else if (IsColorLevel)
        {
            AddPaint();
        }
        else if ((LinkedTiles() ?? [this]).TrueForAll(static tile => tile.currentWordState != WordState.Dragging))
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
