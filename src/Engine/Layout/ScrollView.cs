using System.Numerics;

namespace Lexora.Engine;

/// <summary>Moves its first child along one axis behind its own box: by drag, by wheel and on demand. What is let go in motion rolls out.</summary>
public sealed class ScrollView : LayoutGroup, IPointerDrag, IPointerScroll
{
    private const float WheelStep = 180;
    private const float WheelTime = 0.2f;
    private const float ReturnTime = 0.3f;

    /// <summary>A thing let go rolls as far as it would have gone in this many seconds.</summary>
    private const float Roll = 0.5f;

    /// <summary>A pointer that rests for so long before it lets go has stopped the view.</summary>
    private const double Pause = 0.08;

    private SceneObject? centred;
    private float way;
    private float goal;
    private float start;
    private float grip;
    private float speed;
    private double lastMove;

    /// <summary>The view moved, or there is more or less to see.</summary>
    public event Action? Moved;

    public bool Vertical { get; init; } = true;

    /// <summary>How far the content has moved from its beginning; beyond its ends for a moment while it is pulled there.</summary>
    public float Way
    {
        get => way;
        private set
        {
            way = value;
            Content.Box.Position = Vertical ? new(0, value) : new(-value, 0);
            Moved?.Invoke();
        }
    }

    /// <summary>How far it can move: 0 while all of it can be seen.</summary>
    public float Reach => Math.Max(0, Along(Content.Box.ActualSize) - Along(Box.ActualSize));

    float IPointerDrag.Slack => Reach > 0 ? 10 : float.PositiveInfinity;

    private SceneObject Content => Object.Children[0];

    private bool IsInside => way >= 0 && way <= Reach;

    public void GoTo(float newWay, float seconds = 0)
    {
        centred = null;
        Land(newWay, seconds);
    }

    /// <summary>Brings something into the middle, as far as the ends allow. There it stays when the content grows, until the view is moved again.</summary>
    public void Center(SceneObject thing, float seconds = 0)
    {
        centred = thing;
        Land(MiddleOf(thing), seconds);
    }

    public override void Arrange()
    {
        Content.Box.Anchor = Vertical
            ? new(new(0, 1), Vector2.One, new(0.5f, 1))
            : new(Vector2.Zero, new(0, 1), new(0, 0.5f));
        if (centred is { IsDestroyed: false })
        {
            Land(MiddleOf(centred), 0);
        }
        else if (goal > Reach)
        {
            Land(Reach, 0);
        }
        else
        {
            Way = way;
        }
    }

    void IPointerDrag.OnPotentialDrag(PointerEvent press)
    {
        start = PlaceOf(press);

        // A finger stops what rolls.
        if (IsInside)
        {
            Tween.Kill(this);
        }
    }

    void IPointerDrag.OnBeginDrag(PointerEvent move)
    {
        Tween.Kill(this);
        (centred, speed, lastMove) = (null, 0, Clock.Frame);
        grip = way - start;
    }

    void IPointerDrag.OnDrag(PointerEvent move)
    {
        var (before, pulled, passed) = (way, grip + PlaceOf(move), Clock.Frame - lastMove);
        var end = Math.Clamp(pulled, 0, Reach);
        Way = end + Resist(pulled - end);
        if (passed > 0)
        {
            speed = (speed + (way - before) / (float)passed) / 2;
            lastMove = Clock.Frame;
        }
    }

    void IPointerDrag.OnEndDrag(PointerEvent move)
    {
        var rolled = Clock.Frame - lastMove < Pause ? speed * Roll : 0;
        var end = Math.Clamp(way + rolled, 0, Reach);

        // It sets off at the speed that it has, and lands softly where it would have stopped or at the end.
        var time = IsInside && rolled != 0 ? 3 * (end - way) / speed : ReturnTime;
        Land(end, time);
    }

    void IPointerScroll.OnScroll(PointerEvent turn) => GoTo(goal - turn.Scroll * WheelStep, WheelTime);

    private void Land(float end, float seconds)
    {
        Tween.Kill(this);
        goal = Math.Clamp(end, 0, Reach);
        if (seconds <= 0)
        {
            Way = goal;
            return;
        }

        var (from, to) = (way, goal);
        Tween.Run(this, seconds, t => Way = from + (to - from) * t, clock: Time.Unscaled);
    }

    /// <summary>The further it is pulled beyond an end, the less it follows.</summary>
    private float Resist(float pulled)
    {
        var size = Along(Box.ActualSize);
        return pulled * size / (size + 2 * MathF.Abs(pulled));
    }

    private float MiddleOf(SceneObject thing)
    {
        var middle = Content.Box.ToLocal(thing.Box.CanvasMiddle);
        return (Vertical ? -middle.Y : middle.X) - Along(Box.ActualSize) / 2;
    }

    private float PlaceOf(PointerEvent pointer)
    {
        var place = Box.ToLocal(pointer.Position);
        return Vertical ? place.Y : -place.X;
    }

    private float Along(Vector2 size) => Vertical ? size.Y : size.X;
}
