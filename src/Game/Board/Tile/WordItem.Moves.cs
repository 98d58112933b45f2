namespace Lexora.Gameplay;

/// <content>Animated movement to a position in the grid. A moving tile can't be picked up.</content>
public sealed partial class WordItem
{
    private const float swapSoundDelay = 0.1f;
    private const float IconTileDragDelay = 0.4f;

    /// <summary>The running movement. A new movement replaces it.</summary>
    private Tween? move;

    /// <summary>Seconds after which players react to a movement.</summary>
    private const double ReactionTime = 0.3;

    /// <summary>Where the last movement started, on the canvas.</summary>
    private Vector2 moveStart;
    private double moveStartTime = double.NegativeInfinity;

    /// <summary>Whether neither a movement nor an animation is running.</summary>
    public bool IsSettled => move is not { IsRunning: true } && animator.CurrentState == "Idle";

    private AnimationData Timing => animationConfig.animationData;

    /// <summary>
    /// Returns the distance from the tile's center to a point on the canvas, or infinity if the point is outside. When
    /// the tile starts to move, players still click where it was, so that place counts for a short time, too.
    /// </summary>
    public float DistanceTo(Vector2 point)
    {
        var size = Box.CanvasRect.Size;
        var distance = From(Box.CanvasCenter);
        return Clock.Game - moveStartTime < ReactionTime ? Math.Min(distance, From(moveStart)) : distance;

        float From(Vector2 center)
        {
            var offset = Vector2.Abs(point - center);
            return offset.X <= size.Width / 2 && offset.Y <= size.Height / 2 ? offset.Length() : float.PositiveInfinity;
        }
    }

    /// <summary>Stops the running movement at its current position and cancels its callbacks.</summary>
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

    /// <summary>Drops a dragged tile and moves it to a position.</summary>
    public void ResetToPosition(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        PlayDragAnimation(WordDragState.Dropped);
        PerformBasicMoveAnimation(position, parent, onComplete);
    }

    /// <summary>Moves a dropped tile to its position.</summary>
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

    /// <summary>Moves the tile out of the way of a dropped one. Returns the duration in seconds.</summary>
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

    /// <summary>Moves the tile to the position where its picture category merges.</summary>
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

    /// <summary>Moves the tile down into a gap.</summary>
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

    public void PerformFillAnimation(Vector2 position, SceneObject? parent, Action? onComplete = null)
    {
        Move(position, Timing.wordMoveDownAnimationDuration, Timing.wordMoveDownAnimationCurve, () =>
            CompleteMove(parent, onComplete)
        );
        canvasGroup.BlocksPointer = true;
    }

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

    /// <summary>Shows this tile as the icon of a merged picture category.</summary>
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

    private float DurationTo(Vector2 position, float speed, float min, float max) =>
        Math.Min(Math.Max(Vector2.Distance(Box.Position, position) / speed, min), max);

    private void Move(Vector2 position, float duration, string curve, Action arrived)
    {
        currentWordState = WordState.Dragging;
        moveStart = Box.CanvasCenter;
        moveStartTime = Clock.Game;

        // Let presses pass through to the tile below.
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
