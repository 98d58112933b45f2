using System.Numerics;

namespace Lexora.Engine;

/// <summary>
/// Scrolls its first child along one axis: by dragging, by mouse wheel or from code. Content that is released while it
/// moves scrolls on and slows down.
/// </summary>
public sealed class ScrollView : LayoutGroup, IPointerDrag, IPointerScroll
{
    /// <summary>Distance for each click of the mouse wheel, in canvas units.</summary>
    internal const float WheelStep = 180;

    private const float WheelTime = 0.2f;
    private const float ReturnTime = 0.3f;

    /// <summary>
    /// After a release, the content scrolls on by the distance that it covers in this many seconds at its current
    /// speed.
    /// </summary>
    private const float InertiaTime = 0.5f;

    /// <summary>If the pointer rests for this many seconds before the release, the content doesn't scroll on.</summary>
    private const double RestTime = 0.08;

    private SceneObject? centered;
    private float offset;
    private float goal;
    private float start;
    private float grip;
    private float speed;
    private double lastMove;

    /// <summary>Raised when the content has moved or changed its size.</summary>
    public event Action? Moved;

    public bool IsVertical { get; init; } = true;

    /// <summary>
    /// How far the content is scrolled. Temporarily outside of the limits while the player pulls the content beyond its
    /// end.
    /// </summary>
    public float Offset
    {
        get => offset;
        private set
        {
            offset = value;
            Content.Box.Position = IsVertical ? new(0, value) : new(-value, 0);
            Moved?.Invoke();
        }
    }

    /// <summary>The largest offset; 0 if the whole content is visible.</summary>
    public float MaxOffset => Math.Max(0, Along(Content.Box.ActualSize) - Along(Box.ActualSize));

    float IPointerDrag.DragThreshold => MaxOffset > 0 ? 10 : float.PositiveInfinity;

    private SceneObject Content => Object.Children[0];

    private bool IsWithinBounds => offset >= 0 && offset <= MaxOffset;

    public void ScrollTo(float newOffset, float seconds = 0)
    {
        centered = null;
        MoveTo(newOffset, seconds);
    }

    /// <summary>
    /// Scrolls an object to the center, as far as the limits allow. It stays there when the content grows, until the
    /// view is scrolled again.
    /// </summary>
    public void Center(SceneObject sceneObject, float seconds = 0)
    {
        centered = sceneObject;
        MoveTo(CenterOffsetOf(sceneObject), seconds);
    }

    public override void Arrange()
    {
        Content.Box.Anchor = IsVertical
            ? new(new(0, 1), Vector2.One, new(0.5f, 1))
            : new(Vector2.Zero, new(0, 1), new(0, 0.5f));
        if (centered is { IsDestroyed: false })
        {
            MoveTo(CenterOffsetOf(centered), 0);
        }
        else if (goal > MaxOffset)
        {
            MoveTo(MaxOffset, 0);
        }
        else
        {
            Offset = offset;
        }
    }

    void IPointerDrag.OnPotentialDrag(PointerEvent press)
    {
        start = PositionOf(press);

        // Stop the content when it is touched, unless it is returning from beyond its end.
        if (IsWithinBounds)
        {
            Tween.Kill(this);
        }
    }

    void IPointerDrag.OnBeginDrag(PointerEvent move)
    {
        Tween.Kill(this);
        centered = null;
        speed = 0;
        lastMove = Clock.Frame;
        grip = offset - start;
    }

    void IPointerDrag.OnDrag(PointerEvent move)
    {
        var before = offset;
        var pulled = grip + PositionOf(move);
        var passed = Clock.Frame - lastMove;
        var end = Math.Clamp(pulled, 0, MaxOffset);
        Offset = end + RubberBand(pulled - end);
        if (passed > 0)
        {
            speed = (speed + (offset - before) / (float)passed) / 2;
            lastMove = Clock.Frame;
        }
    }

    void IPointerDrag.OnEndDrag(PointerEvent move)
    {
        var rolled = Clock.Frame - lastMove < RestTime ? speed * InertiaTime : 0;
        var end = Math.Clamp(offset + rolled, 0, MaxOffset);

        // Choose the time so that the content starts at its current speed, and slows down until it stops or reaches its
        // end.
        var time = IsWithinBounds && rolled != 0 ? 3 * (end - offset) / speed : ReturnTime;
        MoveTo(end, time);
    }

    void IPointerScroll.OnScroll(PointerEvent scroll) => ScrollTo(goal - scroll.Scroll * WheelStep, WheelTime);

    private void MoveTo(float end, float seconds)
    {
        Tween.Kill(this);
        goal = Math.Clamp(end, 0, MaxOffset);
        if (seconds <= 0)
        {
            Offset = goal;
            return;
        }

        var from = offset;
        var to = goal;
        Tween.Run(this, seconds, t => Offset = from + (to - from) * t, clock: Time.Unscaled);
    }

    /// <summary>The further the content is pulled beyond its end, the less it follows.</summary>
    private float RubberBand(float pulled)
    {
        var size = Along(Box.ActualSize);
        return pulled * size / (size + 2 * MathF.Abs(pulled));
    }

    private float CenterOffsetOf(SceneObject sceneObject)
    {
        var center = Content.Box.ToLocal(sceneObject.Box.CanvasCenter);
        return (IsVertical ? -center.Y : center.X) - Along(Box.ActualSize) / 2;
    }

    private float PositionOf(PointerEvent pointer)
    {
        var position = Box.ToLocal(pointer.Position);
        return IsVertical ? position.Y : -position.X;
    }

    private float Along(Vector2 size) => IsVertical ? size.Y : size.X;
}
