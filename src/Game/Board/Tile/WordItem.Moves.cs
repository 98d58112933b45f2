namespace Lexora.Gameplay;

/// <content>The ways in which a tile comes to a place, in the frame of the grid. On its way it can't be picked up.</content>
public sealed partial class WordItem
{
    private const float swapSoundDelay = 0.1f;
    private const float IconTileDragDelay = 0.4f;

    /// <summary>The move under way; a newer one takes its place.</summary>
    private Tween? move;

    /// <summary>Whether the tile lies in its place and nothing is to be seen on it.</summary>
    public bool IsSettled => move is not { IsRunning: true } && animator.CurrentState == "Idle";

    private AnimationData Timing => animationConfig.animationData;

    /// <summary>Ends the move under way where it stands, and what was to follow it.</summary>
    public void StopAllTweens() => Tween.Kill(this);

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
        currentWordState = WordState.Dragging;
        if (playAnimation)
        {
            ResetToPosition(position, parent, onComplete);
        }
        else
        {
            StopAllTweens();
            SetPositionImmediate(position, parent);
            CompleteMove(null, onComplete);
        }
    }

    /// <summary>Lays a carried tile down in a place.</summary>
    public void ResetToPosition(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        PlayDragAnimation(WordDragState.Dropped);
        PerformBasicMoveAnimation(position, parent, onComplete);
    }

    /// <summary>Settles a dropped tile.</summary>
    public void PerformBasicMoveAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        var duration = DurationTo(
            position,
            Timing.dropAnimationSpeed,
            Timing.dropAnimationMinDuration,
            Timing.dropAnimationMaxDuration
        );
        Move(position, duration, Timing.dropAnimationCurve, () =>
            move = Tween.Delay(Timing.enableSwapTileDelay, () => CompleteMove(parent, onComplete), this)
        );
    }

    /// <summary>Makes room for another tile. Answers how long that takes.</summary>
    public float SwapToPosition(
        Vector2 position,
        SceneObject? parent,
        TileSwapDirection swapDirection,
        Action? onComplete = null
    )
    {
        currentWordState = WordState.Dragging;
        Object.SetParent(swapParent!);
        UpdateSwapDirection(swapDirection);
        animationController.PlayTileSwapAnimation();
        Tween.Delay(swapSoundDelay, static () => AudioService.PlaySFX("tile_swap"));
        return PerformSwapMoveAnimation(position, parent, onComplete);
    }

    public float PerformSwapMoveAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        var duration = DurationTo(
            position,
            Timing.swapAnimationSpeed,
            Timing.swapAnimationMinDuration,
            Timing.swapAnimationMaxDuration
        );
        Move(position, duration, Timing.swapAnimationCurve, () => CompleteMove(parent, onComplete));
        return duration;
    }

    /// <summary>Slides onto the tile with which a picture category merges.</summary>
    public void SlideToPosition(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        face.FanSide = Math.Sign(Box.Position.X - position.X);
        animationController.PlayMergeSlideAnimation();
        PerformSlideMoveAnimation(position, parent, onComplete);
    }

    public void PerformSlideMoveAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null) =>
        Move(position, Timing.slideAnimationDuration, Timing.slideAnimationCurve, () =>
            CompleteMove(parent, onComplete)
        );

    /// <summary>Falls into a gap.</summary>
    public void FillToPosition(Vector2 position, SceneObject? parent, bool playAnimation, Action? onComplete = null)
    {
        if (playAnimation)
        {
            animationController.PlayMoveDownAnimation();
            PerformFillAnimation(position, parent, onComplete);
        }
        else
        {
            PlayIdleAnimation();
            MoveToPosition(position, parent, playAnimation: false, onComplete);
        }
    }

    public void PerformFillAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null) =>
        Move(position, Timing.wordMoveDownAnimationDuration, Timing.wordMoveDownAnimationCurve, () =>
            CompleteMove(parent, onComplete)
        );

    public void PlaceNewTile(Vector2 position, SceneObject? parent, bool playAnimation)
    {
        SetPositionImmediate(position, parent);
        if (playAnimation)
        {
            animationController.PlayWaitingAnimation();
            Tween.Delay(
                Timing.newWordsSpawningAnimationDelay,
                () => PlayAnimation(WordItemAnimationState.NewTile),
                this
            );
        }
        else
        {
            PlayAnimation(WordItemAnimationState.NewTile);
        }
    }

    /// <summary>Shows the icon that a merged picture category has become.</summary>
    public void PlaceIconTile(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        currentWordState = WordState.Dragging;
        if (IsColorLevel)
        {
            HideColorsImages();
        }
        else
        {
            UpdateBackgroundColor(
                CategoryManager.Instance.GetCategoryColorInfo(MainCategory ?? WordText),
                useRevealedColors: true
            );
        }

        PlayAnimation(WordItemAnimationState.IconReveal);
        SetPositionImmediate(position, parent);
        onComplete?.Invoke();
        Tween.Delay(IconTileDragDelay, () => currentWordState = WordState.None, this);
    }

    public void MoveToPositionForExtraCategoryModeReveal(Vector2 position, SceneObject? parent) =>
        Move(position, Timing.extraCategoryWordsRevealDuration, "linear", () => CompleteMove(parent, null));

    private float DurationTo(Vector2 position, float speed, float shortest, float longest) =>
        Math.Min(Math.Max(Vector2.Distance(Box.Position, position) / speed, shortest), longest);

    private void Move(Vector2 position, float duration, string curve, Action arrived)
    {
        currentWordState = WordState.Dragging;
        // A quick player presses the tile that rests below one that flies over it.
        canvasGroup.BlocksPointer = false;
        StopAllTweens();
        move = Tween.Move(Box, position, duration, Ease.FromName(curve), arrived, target: this);
    }

    private void CompleteMove(SceneObject? parent, Action? onComplete)
    {
        if (parent != null)
        {
            Object.SetParent(parent);
        }

        currentWordState = WordState.None;
        canvasGroup.BlocksPointer = true;
        onComplete?.Invoke();
    }
}
