namespace Lexora.Gameplay;

/// <content>What others ask of the tile's animator, and what its clips tell the tile.</content>
public sealed partial class WordItem
{
    /// <summary>Whether the tile, or what lies on it, is still on its way onto the board at the start of the level.</summary>
    public bool IsEntering =>
        animator.CurrentState.StartsWith("LevelStart.", StringComparison.Ordinal)
        || waitingForLink is { IsRunning: true }
        || waitingForPlanks is { IsRunning: true };

    /// <summary>Whether the sign that the tile is refused covers its look.</summary>
    public bool IsShowingRefusal => face.Refusal >= 1;

    public void PlayAnimation(WordItemAnimationState animationState) =>
        animationController.PlayStateAnimation(animationState);

    public void StartHoverAnimation() => PlayAnimation(WordItemAnimationState.Hover);

    public void StopHoverAnimation() => PlayAnimation(WordItemAnimationState.Idle);

    public void PlayIdleAnimation() => animationController.PlayIdleAnimation();

    public void PlayHighlightAnimation() => animationController.PlayHighlightAnimation();

    public void PlayLockedAnimation() => animationController.PlayLockedAnimation();

    /// <summary>Shakes the tile: it does not move, or does not belong to the others.</summary>
    public void PlayRefusedAnimation() => animationController.PlayRefusedAnimation();

    public void PlayWrongPaintAnimation() => animationController.PlayWrongPaintAnimation();

    public void PlayDragAnimation(WordDragState dragState)
    {
        animationController.PlayDragAnimation(dragState);
        SetGlueDrag(dragState == WordDragState.Dragging);
    }

    public void UpdateSwapDirection(TileSwapDirection swapDirection) =>
        animationController.UpdateSwapDirection(swapDirection);

    /// <summary>Folds the tile into a chip on the strip of its finished row.</summary>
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
            // The level's colours are given out right after the board is laid.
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
                // A shut tile waits for its row too.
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

    /// <summary>Shows every animation at its end. A quick player may have the tile in the hand when that is over.</summary>
    public void SkipAnimations(bool skip) => animationController.SkipAnimations(skip);

    public void ResetAnimator()
    {
        animator.Speed = 1;
        animator.Rebind();
    }

    /// <summary>The chips share the strip's width; the tile's own place in the row says which is its.</summary>
    private void FoldIntoChip()
    {
        const float Inset = 10;
        const float Gap = 8;
        var (strip, cell, columns) = (
            gridController!.CategorySize,
            gridController.CellSize,
            gridController.VisibleColumns
        );
        var width = (strip.X - 2 * Inset - Gap * (columns - 1)) / columns;
        var left = strip.X / 2 - Inset - width - GridIndex % columns * (width + Gap) - GridPosition.X;
        var top = Math.Min(78, 0.39f * cell.Y) - cell.Y / 2;
        face.SetChip(
            new(left, top, left + width, cell.Y / 2 - 2 * Inset),
            _colorInfo is { } color ? GetShades(color).Light : Palette.Tile
        );
    }
}
