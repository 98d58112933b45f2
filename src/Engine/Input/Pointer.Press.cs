using System.Numerics;

namespace Lexora.Engine;

/// <content>Handles presses, which end as clicks or become drags.</content>
public sealed partial class Pointer
{
    /// <summary>Seconds within which presses on the same object are counted together.</summary>
    private const double MultiPressInterval = 0.3;

    private SceneObject? pressed;
    private SceneObject? dragged;
    private SceneObject? lastPressHandler;
    private double lastPress = double.NegativeInfinity;
    private int presses;
    private Vector2 start;
    private bool isPressRejected;

    /// <summary>Seconds after which a drag that was made while input was blocked is no longer replayed.</summary>
    private const double MaxEarlyDragAge = 2;

    /// <summary>
    /// A press that started while input was blocked: its position, and the draggable object there. The object is null
    /// if it was still moving to that position. If the press becomes a drag, it is replayed when input is allowed
    /// again. Clicks aren't replayed, because a late click would surprise the player.
    /// </summary>
    private (SceneObject? Carried, Vector2 Place)? earlyDrag;

    /// <summary>Drags from one object to another that started and ended while input was blocked.</summary>
    private readonly Queue<EarlyDrag> earlyDrags = [];

    private PointerEvent Now => new(Position, PressCount: presses);

    /// <summary>
    /// The object that handles a press: the nearest one with <see cref="IPointerDown"/>, else the nearest clickable
    /// one.
    /// </summary>
    private static SceneObject? PressHandlerOf(SceneObject? touched) =>
        HandlerOf<IPointerDown>(touched) ?? HandlerOf<IPointerClick>(touched);

    private bool Accepts(SceneObject? touched) => stage.InputModule.Accepts(touched, HandlerOf<IPointerClick>(touched));

    /// <summary>Whether a press or drag that was made while input was blocked can be replayed now.</summary>
    private bool IsEarlyPressDue => (earlyDrag != null || earlyDrags.Count > 0) && !Blocker.IsBlocked;

    private void BeginPress()
    {
        // A rejected press is tried again in every frame, so that the pointer can slide onto an object that accepts it.
        var touched = PressTargetAt(Position);
        earlyDrag = touched == null && Blocker.IsBlocked ? (DraggableAt(Position), Position) : null;
        isPressRejected = !Accepts(touched);
        if (isPressRejected)
        {
            return;
        }

        pressed = touched;
        start = Position;
        var pressHandler = PressHandlerOf(touched);
        presses = pressHandler == lastPressHandler && Clock.Frame - lastPress < MultiPressInterval ? presses + 1 : 1;
        lastPressHandler = pressHandler;
        lastPress = Clock.Frame;
        Notify<IPointerDrag>(touched, target => target.OnPotentialDrag(Now));
        Notify<IPointerDown>(touched, target => target.OnPointerDown(Now));
    }

    /// <summary>
    /// Replays the drags that a fast player made while input was blocked, unless other objects are in their place now.
    /// </summary>
    private void BeginEarlyPress()
    {
        var current = earlyDrag;
        var position = Position;
        while (!Blocker.IsBlocked && pressed == null && dragged == null && earlyDrags.TryDequeue(out var drag))
        {
            if (
                Clock.Frame - drag.Time < MaxEarlyDragAge
                && DraggableAt(drag.Place) is { } carried
                && carried == (drag.Carried ?? carried)
                && carried != drag.Target
                && DraggableAt(drag.End) == drag.Target
            )
            {
                ReplayDrag(drag.Place, drag.End);
                ReleasePress();
            }
        }

        earlyDrag = current;
        Position = position;
        if (!Blocker.IsBlocked && current is var (held, place))
        {
            earlyDrag = null;
            if (DraggableAt(place) is { } now && now == (held ?? now))
            {
                ReplayDrag(place, position);
            }
        }
    }

    private void ReplayDrag(Vector2 from, Vector2 to)
    {
        Position = from;
        BeginPress();
        Position = to;
        Drag();
    }

    private void QueueEarlyDrag()
    {
        if (earlyDrag is var (carried, place) && DraggableAt(Position) is { } target && carried != target)
        {
            earlyDrags.Enqueue(new(carried, place, target, Position, Clock.Frame));
        }
    }

    private SceneObject? DraggableAt(Vector2 position) => HandlerOf<IPointerDrag>(InteractableAt(position));

    private void Drag()
    {
        if (
            dragged == null
            && HandlerOf<IPointerDrag>(pressed) is { } handler
            && Vector2.Distance(start, Position) > handler.Get<IPointerDrag>()!.DragThreshold
        )
        {
            BeginDrag(handler);
        }

        NotifySelf<IPointerDrag>(dragged, target => target.OnDrag(Now));
    }

    private void BeginDrag(SceneObject handler)
    {
        dragged = handler;
        var pressHandler = PressHandlerOf(pressed);
        if (pressHandler != handler)
        {
            pressed = null;
            Notify<IPointerCancel>(pressHandler, static target => target.OnPointerCancel());
        }

        NotifySelf<IPointerDrag>(handler, target => target.OnBeginDrag(Now));
    }

    private void ReleasePress()
    {
        QueueEarlyDrag();
        var released = pressed;
        var carried = dragged;
        ResetPress();
        if (released == null && carried == null)
        {
            return;
        }

        var below = InteractableAt(Position);
        Notify<IPointerUp>(released, target => target.OnPointerUp(Now));
        if (HandlerOf<IPointerClick>(released) is { } click && click == HandlerOf<IPointerClick>(below))
        {
            Notify<IPointerClick>(click, target => target.OnPointerClick(Now));
        }
        else if (carried != null && below != carried)
        {
            Notify<IPointerDrop>(below, target => target.OnDrop(carried));
        }

        NotifySelf<IPointerDrag>(carried, target => target.OnEndDrag(Now));
    }

    private void ResetPress()
    {
        pressed = null;
        dragged = null;
        earlyDrag = null;
        isPressRejected = false;
    }

    private void CancelPress()
    {
        var lost = pressed;
        var carried = dragged;
        ResetPress();
        earlyDrags.Clear();
        Notify<IPointerCancel>(lost, static target => target.OnPointerCancel());
        NotifySelf<IPointerDrag>(carried, target => target.OnEndDrag(Now));
    }

    private readonly record struct EarlyDrag(
        SceneObject? Carried,
        Vector2 Place,
        SceneObject Target,
        Vector2 End,
        double Time
    );
}
