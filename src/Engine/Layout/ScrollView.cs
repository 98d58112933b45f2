using System.Numerics;

namespace Lexora.Engine;

/// <summary>Moves its first child along one axis behind its own box: by drag, by wheel and on demand. What is let go in motion rolls out.</summary>
public sealed class ScrollView : LayoutGroup, IPointerDrag, IPointerScroll
{
    private const float WheelStep = 180;
    private const float WheelTime = 0.2f;
    private const float ReturnTime = 0.3f;

    /// <summary>A thing let go rolls as far as it would have gone in this many seconds.</summary>
    private const float InertiaTime = 0.5f;

    /// <summary>A pointer that rests for so long before it lets go has stopped the view.</summary>
    private const double Pause = 0.08;

    private SceneObject? centered;
    private float offset;
    private float goal;
    private float start;
    private float grip;
    private float speed;
    private double lastMove;

    /// <summary>The view moved, or there is more or less to see.</summary>
    public event Action? Moved;

    public bool Vertical { get; init; } = true;

    /// <summary>How far the content has moved from its beginning; beyond its ends for a moment while it is pulled there.</summary>
    public float Offset
    {
        get => offset;
        private set
        {
            offset = value;
            Content.Box.Position = Vertical ? new(0, value) : new(-value, 0);
            Moved?.Invoke();
        }
    }

    /// <summary>How far it can move: 0 while all of it can be seen.</summary>
    public float MaxOffset => Math.Max(0, Along(Content.Box.ActualSize) - Along(Box.ActualSize));

    float IPointerDrag.Slack => MaxOffset > 0 ? 10 : float.PositiveInfinity;

    private SceneObject Content => Object.Children[0];

    private bool IsWithinBounds => offset >= 0 && offset <= MaxOffset;

    public void ScrollTo(float newWay, float seconds = 0)
    {
        centered = null;
        MoveTo(newWay, seconds);
    }

    /// <summary>Brings something into the middle, as far as the ends allow. There it stays when the content grows, until the view is moved again.</summary>
    public void Center(SceneObject thing, float seconds = 0)
    {
        centered = thing;
        MoveTo(CenterOffsetOf(thing), seconds);
    }

    public override void Arrange()
    {
        Content.Box.Anchor = Vertical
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
        start = PlaceOf(press);

        // A finger stops what rolls.
        if (IsWithinBounds)
        {
            Tween.Kill(this);
        }
    }

    void IPointerDrag.OnBeginDrag(PointerEvent move)
    {
        Tween.Kill(this);
        (centered, speed, lastMove) = (null, 0, Clock.Frame);
        grip = offset - start;
    }

    void IPointerDrag.OnDrag(PointerEvent move)
    {
        var (before, pulled, passed) = (offset, grip + PlaceOf(move), Clock.Frame - lastMove);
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
        var rolled = Clock.Frame - lastMove < Pause ? speed * InertiaTime : 0;
        var end = Math.Clamp(offset + rolled, 0, MaxOffset);

        // It sets off at the speed that it has, and lands softly where it would have stopped or at the end.
        var time = IsWithinBounds && rolled != 0 ? 3 * (end - offset) / speed : ReturnTime;
        MoveTo(end, time);
    }

    void IPointerScroll.OnScroll(PointerEvent turn) => ScrollTo(goal - turn.Scroll * WheelStep, WheelTime);

    private void MoveTo(float end, float seconds)
    {
        Tween.Kill(this);
        goal = Math.Clamp(end, 0, MaxOffset);
        if (seconds <= 0)
        {
            Offset = goal;
            return;
        }

        var (from, to) = (offset, goal);
        Tween.Run(this, seconds, t => Offset = from + (to - from) * t, clock: Time.Unscaled);
    }

    /// <summary>The further it is pulled beyond an end, the less it follows.</summary>
    private float RubberBand(float pulled)
    {
        var size = Along(Box.ActualSize);
        return pulled * size / (size + 2 * MathF.Abs(pulled));
    }

    private float CenterOffsetOf(SceneObject thing)
    {
        var middle = Content.Box.ToLocal(thing.Box.CanvasCenter);
        return (Vertical ? -middle.Y : middle.X) - Along(Box.ActualSize) / 2;
    }

    private float PlaceOf(PointerEvent pointer)
    {
        var place = Box.ToLocal(pointer.Position);
        return Vertical ? place.Y : -place.X;
    }

    private float Along(Vector2 size) => Vertical ? size.Y : size.X;
}
