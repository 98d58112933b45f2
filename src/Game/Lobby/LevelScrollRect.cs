namespace Lexora.UI;

/// <summary>
/// Lets the player drag the level path sideways. If the path was dragged too far, it springs back when the player
/// releases it.
/// </summary>
public sealed class LevelScrollRect : Component, IPointerDrag
{
    private Vector2 lastPointerPosition;
    private Tween? snapTween;

    /// <summary>The box of the level path, which is moved by dragging.</summary>
    public required Box rectTransform { get; init; }

    public float dragSensitivity { get; init; } = 1;

    /// <summary>Distance over which the path follows the pointer without resistance.</summary>
    public float maxDragDistance { get; init; } = 200;

    /// <summary>How much the path resists being dragged further than <see cref="maxDragDistance"/>.</summary>
    public float elasticity { get; init; } = 0.1f;

    public float snapBackDuration { get; init; } = 0.5f;

    public Ease snapBackEase { get; init; } = Ease.OutBack;

    public bool limitDragToBounds { get; init; } = true;

    /// <summary>
    /// Whether the path springs back to its start or end if it is dragged beyond the first or last levels.
    /// </summary>
    public bool snapToZeroWhenBeyondFirstLevel { get; init; } = true;

    public float firstLevelSnapThreshold { get; init; } = 50;

    /// <summary>Number of levels at each end of the path that count as its edge.</summary>
    public int edgeLevelCount { get; init; } = 3;

    public int currentLevel { get; private set; } = 1;

    public int totalLevels { get; private set; } = 100;

    public bool IsDragging { get; private set; }

    private Vector2 centerPosition { get; set; }

    private float Offset => rectTransform.Position.X - centerPosition.X;

    /// <summary><see cref="Offset"/> in reading direction: mirrored in right-to-left languages.</summary>
    private float OffsetToEnd => Locally.IsRightToLeft ? -Offset : Offset;

    private bool IsAtFirstEdge => currentLevel <= edgeLevelCount;

    private bool IsAtLastEdge => currentLevel >= totalLevels - edgeLevelCount + 1;

    public void SetLevelInfo(int current, int total)
    {
        currentLevel = current;
        totalLevels = total;
        snapTween?.Kill();
        rectTransform.Position = Vector2.Zero;
    }

    [Unused]
    public bool IsCurrentLevelAtEdge() => IsAtFirstEdge || IsAtLastEdge;

    [Unused]
    public void ResetToCenter() => SnapTo(centerPosition);

    public void SnapToZero() => SnapTo(Vector2.Zero);

    [Unused]
    public void SetCenterPosition(Vector2 newCenter) => centerPosition = newCenter;

    /// <summary>Position relative to <see cref="maxDragDistance"/>, from -1 (left) to 1 (right).</summary>
    [Unused]
    public float GetNormalizedPosition() => maxDragDistance == 0 ? 0 : Math.Clamp(Offset / maxDragDistance, -1, 1);

    public void OnBeginDrag(PointerEvent move)
    {
        IsDragging = true;
        lastPointerPosition = move.Position;
        snapTween?.Kill();
    }

    public void OnDrag(PointerEvent move)
    {
        var delta = (move.Position.X - lastPointerPosition.X) * dragSensitivity;
        var excess = MathF.Abs(Offset) - maxDragDistance;
        if (limitDragToBounds && excess > 0 && MathF.Sign(delta) == MathF.Sign(Offset))
        {
            delta /= (excess * elasticity) + 1;
        }

        rectTransform.Position += new Vector2(delta, 0);
        lastPointerPosition = move.Position;
    }

    public void OnEndDrag(PointerEvent move)
    {
        IsDragging = false;
        var x = centerPosition.X;
        var y = rectTransform.Position.Y;
        if (snapToZeroWhenBeyondFirstLevel && IsAtFirstEdge && OffsetToEnd > firstLevelSnapThreshold)
        {
            Log.Info($"Snapping to Level 1 from level {currentLevel}");
            SnapToZero();
        }
        else if (
            snapToZeroWhenBeyondFirstLevel
            && IsAtLastEdge
            && !IsAtFirstEdge
            && OffsetToEnd < -firstLevelSnapThreshold
        )
        {
            Log.Info($"Snapping back to bounds from level {currentLevel}");
            SnapTo(new(x + MathF.CopySign(maxDragDistance - 100, Offset), y));
        }
        else if (limitDragToBounds && MathF.Abs(Offset) > maxDragDistance)
        {
            SnapTo(new(x + MathF.CopySign(maxDragDistance, Offset), y));
        }
    }

    protected override void OnCreated() => centerPosition = rectTransform.Position;

    protected override void OnDestroyed() => snapTween?.Kill();

    private void SnapTo(Vector2 position)
    {
        snapTween?.Kill();
        snapTween = Tween.Move(rectTransform, position, snapBackDuration, snapBackEase, clock: Time.Unscaled);
    }
}
