namespace Lexora.Gameplay;

/// <content>Starts animations and handles their animation events.</content>
public sealed partial class WordItem
{
    /// <summary>Whether the level start animation of the tile, its glue or its planks is still running.</summary>
    public bool IsEntering =>
        animator.CurrentState.StartsWith("LevelStart.", StringComparison.Ordinal)
        || waitingForLink is { IsRunning: true }
        || waitingForPlanks is { IsRunning: true };

    /// <summary>Whether the sign for an invalid move is fully visible.</summary>
    public bool IsShowingRefusal => face.Refusal >= 1;

    public void PlayAnimation(WordItemAnimationState animationState) =>
        animationController.PlayStateAnimation(animationState);

    public void StartHoverAnimation() => PlayAnimation(WordItemAnimationState.Hover);

    public void StopHoverAnimation() => PlayAnimation(WordItemAnimationState.Idle);

    public void PlayIdleAnimation() => animationController.PlayIdleAnimation();

    public void PlayHighlightAnimation() => animationController.PlayHighlightAnimation();

    public void PlayLockedAnimation() => animationController.PlayLockedAnimation();

    /// <summary>Shakes the tile if it can't be picked up or was dropped on an invalid target.</summary>
    public void PlayRefusedAnimation() => animationController.PlayRefusedAnimation();

    public void PlayWrongPaintAnimation() => animationController.PlayWrongPaintAnimation();

    public void PlayDragAnimation(WordDragState dragState)
    {
        animationController.PlayDragAnimation(dragState);
        SetGlueDrag(dragState == WordDragState.Dragging);
    }

    public void UpdateSwapDirection(TileSwapDirection swapDirection) =>
        animationController.UpdateSwapDirection(swapDirection);

    /// <summary>Turns the tile into a chip on the category strip of its completed row.</summary>
    public void PlayCategoryCompleteAnimation()
    {
        face.SetHovered(false);
        FoldIntoChip();
        animationController.PlayCategoryCompleteAnimation();
    }

    public void PlayExtraCategoryCompleteAnimation() => animationController.PlayExtraCategoryCompleteAnimation();

    public void PlayExtraCategoryRevealAnimation(bool isBottomToTop) =>
        animationController.PlayExtraCategoryRevealAnimation(isBottomToTop);

    public void PlayExtraCategoryNormalRevealAnimation() =>
        animationController.PlayExtraCategoryNormalRevealAnimation();

    public void PlayExtraCategoryModeRevealAnimation() => animationController.PlayExtraCategoryModeRevealAnimation();

    public void PlayMergeStackAnimation()
    {
        currentWordState = WordState.Dragging;
        animationController.PlayMergeStackAnimation();
    }

    public void PlayStartAnimation()
    {
        var isResuming = GameManager.Instance.IsLoadingSave;
        if (isResuming && IsPictureWord)
        {
            // The category colors are assigned after the board was set up, so wait for the next frame.
            RunAfterDelay(0, () =>
                UpdateColorForNewPictureTile(
                    CategoryManager.Instance.GetCategoryColorInfo(WordText)?.color,
                    colorConfig.GetColorInfo(ColorSetting.WordTextColor)
                )
            );
        }

        if (isResuming || IsBoarded)
        {
            PlayIdleAnimation();
            if (!isResuming && Object.Active)
            {
                // Hide the tile until the level start animation of its row.
                face.Object.Active = false;
            }
        }
        else
        {
            animationController.PlayLevelStartAnimation();
        }
    }

    public void PlayLevelStartBounceAnimation()
    {
        face.Object.Active |= IsBoarded;
        animationController.PlayLevelStartBounceAnimation();
    }

    public void LevelStartAnimationCompleted() => animationController.LevelStartFinished();

    public void SwapAnimationCompleted() => OnSwapAnimationCompleted?.Invoke();

    public void UpdateCategoryUI() => EventManager.Instance.Notify(new CategoryUIUpdateEvent());

    /// <summary>Sets whether animations jump to their last frame.</summary>
    public void SkipAnimations(bool skip) => animationController.SkipAnimations(skip);

    public void ResetAnimator()
    {
        animator.Speed = 1;
        animator.Rebind();
    }

    /// <summary>
    /// Sets the area and color of the chip that this tile becomes on the category strip. All chips of a row have the
    /// same width.
    /// </summary>
    private void FoldIntoChip()
    {
        const float Inset = 10;
        const float Gap = 8;
        var strip = gridController!.CategorySize;
        var cell = gridController.CellSize;
        var columns = gridController.VisibleColumns;
        var width = (strip.X - 2 * Inset - Gap * (columns - 1)) / columns;
        var left = strip.X / 2 - Inset - width - GridIndex % columns * (width + Gap) - GridPosition.X;
        var top = Math.Min(78, 0.39f * cell.Y) - cell.Y / 2;
        face.SetChip(
            new(left, top, left + width, cell.Y / 2 - 2 * Inset),
            _colorInfo is { } color ? GetShades(color).Light : Palette.Tile
        );
    }
}
