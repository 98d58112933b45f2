using Lexora.Gameplay.Grid;
using Lexora.Observer;

namespace Lexora.Gameplay;

/// <summary>What others ask of the tile's animator, and what its clips tell the tile.</summary>
public sealed partial class WordItem
{
    public void PlayAnimation(WordItemAnimationState animationState) => animationController.PlayStateAnimation(animationState);

    public void StartHoverAnimation() => PlayAnimation(WordItemAnimationState.Hover);

    public void StopHoverAnimation() => PlayAnimation(WordItemAnimationState.Idle);

    public void PlayIdleAnimation() => animationController.PlayIdleAnimation();

    public void PlayHighlightAnimation() => animationController.PlayHighlightAnimation();

    public void PlayLockedAnimation() => animationController.PlayLockedAnimation();

    public void PlayDragAnimation(WordDragState dragState)
    {
        animationController.PlayDragAnimation(dragState);
        SetGlueDrag(dragState == WordDragState.Dragging);
    }

    public void UpdateSwapDirection(TileSwapDirection swapDirection) => animationController.UpdateSwapDirection(swapDirection);

    public void PlayCategoryCompleteAnimation() => animationController.PlayCategoryCompleteAnimation();

    public void PlayExtraCategoryCompleteAnimation() => animationController.PlayExtraCategoryCompleteAnimation();

    public void PlayExtraCategoryRevealAnimation(bool isBottomToTop) => animationController.PlayExtraCategoryRevealAnimation(isBottomToTop);

    public void PlayExtraCategoryNormalRevealAnimation() => animationController.PlayExtraCategoryNormalRevealAnimation();

    public void PlayExtraCategoryModeRevealAnimation() => animationController.PlayExtraCategoryModeRevealAnimation();

    public void PlayMergeStackAnimation()
    {
        currentWordState = WordState.Dragging;
        animationController.PlayMergeStackAnimation();
    }

    public void PlayStartAnimation()
    {
    }

    public void PlayLevelStartBounceAnimation() => animationController.PlayLevelStartBounceAnimation();

    public void LevelStartAnimationCompleted() => animationController.LevelStartFinished();

    public void SwapAnimationCompleted() => OnSwapAnimationCompleted?.Invoke();

    public void UpdateCategoryUI() => EventManager.Instance.Notify(new CategoryUIUpdateEvent());

    /// <summary>Shows every animation at its end, and holds the tile back for as long.</summary>
    public void SkipAnimations(bool skip)
    {
        SetDraggable(!skip);
        animationController.SkipAnimations(skip);
    }

    public void ChangeAnimatorToDefault()
    {
        animator.Rebind();
        PlayIdleAnimation();
    }

    public void ResetAnimator()
    {
        animator.Speed = 1;
        animator.Rebind();
    }
}
