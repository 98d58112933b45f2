using System.Numerics;

namespace Lexora.Engine;

/// <content>A press, and the drag that it may become.</content>
public sealed partial class Pointer
{
    /// <summary>Presses on the same thing that follow each other more quickly are counted together.</summary>
    private const double MultiPressInterval = 0.3;

    private SceneObject? pressed;
    private SceneObject? dragged;
    private SceneObject? lastPressHandler;
    private double lastPress = double.NegativeInfinity;
    private int presses;
    private Vector2 start;
    private bool isPressRejected;

    /// <summary>Seconds after which nobody expects a drag any more that input held back.</summary>
    private const double MaxEarlyDragAge = 2;

    /// <summary>What was taken while input was held back, and where. A button that was pressed then is not: that would come as a surprise.</summary>
    private (SceneObject Touched, Vector2 Place)? earlyDrag;

    /// <summary>Drags that began and ended while input was held back.</summary>
    private readonly Queue<EarlyDrag> earlyDrags = [];

    private PointerEvent Now => new(Position, Presses: presses);

    /// <summary>Who answers a press: the nearest that hears it begin, else the nearest that can be clicked.</summary>
    private static SceneObject? PressHandlerOf(SceneObject? touched) =>
        HandlerOf<IPointerDown>(touched) ?? HandlerOf<IPointerClick>(touched);

    private bool Accepts(SceneObject? touched) => stage.InputModule.Accepts(touched, HandlerOf<IPointerClick>(touched));

    /// <summary>Whether a press that came too early can begin now.</summary>
    private bool IsEarlyPressDue => (earlyDrag != null || earlyDrags.Count > 0) && !Blocker.IsBlocked;

    private void BeginPress()
    {
        // A press that may not begin here is tried anew in every frame, so that it can slide to where it may.
        var touched = PressTargetAt(Position);
        earlyDrag =
            touched == null && InteractableAt(Position) is { } closed && HandlerOf<IPointerDrag>(closed) != null
                ? (closed, Position)
                : null;
        isPressRejected = !Accepts(touched);
        if (isPressRejected)
        {
            return;
        }

        (pressed, start) = (touched, Position);
        var taker = PressHandlerOf(touched);
        presses = taker == lastPressHandler && Clock.Frame - lastPress < MultiPressInterval ? presses + 1 : 1;
        (lastPressHandler, lastPress) = (taker, Clock.Frame);
        Notify<IPointerDrag>(touched, target => target.OnPotentialDrag(Now));
        Notify<IPointerDown>(touched, target => target.OnPointerDown(Now));
    }

    /// <summary>A quick player presses before the game listens again: the thing is taken as it was pressed, if it still lies there.</summary>
    private void BeginEarlyPress()
    {
        var (held, position) = (earlyDrag, Position);
        while (!Blocker.IsBlocked && pressed == null && dragged == null && earlyDrags.TryDequeue(out var drag))
        {
            if (
                Clock.Frame - drag.Time < MaxEarlyDragAge
                && InteractableAt(drag.Place) == drag.Touched
                && InteractableAt(drag.End) == drag.Target
            )
            {
                ReplayDrag(drag.Place, drag.End);
                ReleasePress();
            }
        }

        (earlyDrag, Position) = (held, position);
        if (!Blocker.IsBlocked && held is var (touched, place))
        {
            earlyDrag = null;
            if (InteractableAt(place) == touched)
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

    /// <summary>Only what was carried from one thing to another is done later. A click would come as a surprise.</summary>
    private void QueueEarlyDrag()
    {
        if (
            earlyDrag is var (touched, place)
            && InteractableAt(Position) is { } target
            && HandlerOf<IPointerDrag>(touched) is { } carried
            && HandlerOf<IPointerDrag>(target) is { } other
            && carried != other
        )
        {
            earlyDrags.Enqueue(new(touched, place, target, Position, Clock.Frame));
        }
    }

    private void Drag()
    {
        if (
            dragged == null
            && HandlerOf<IPointerDrag>(pressed) is { } handler
            && Vector2.Distance(start, Position) > handler.Get<IPointerDrag>()!.Slack
        )
        {
            BeginDrag(handler);
        }

        NotifySelf<IPointerDrag>(dragged, target => target.OnDrag(Now));
    }

    private void BeginDrag(SceneObject handler)
    {
        dragged = handler;
        var taker = PressHandlerOf(pressed);
        if (taker != handler)
        {
            pressed = null;
            Notify<IPointerCancel>(taker, static target => target.OnPointerCancel());
        }

        NotifySelf<IPointerDrag>(handler, target => target.OnBeginDrag(Now));
    }

    private void ReleasePress()
    {
        QueueEarlyDrag();
        var (released, carried) = (pressed, dragged);
        (pressed, dragged, earlyDrag, isPressRejected) = (null, null, null, false);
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

    private void CancelPress()
    {
        var (lost, carried) = (pressed, dragged);
        (pressed, dragged, earlyDrag, isPressRejected) = (null, null, null, false);
        earlyDrags.Clear();
        Notify<IPointerCancel>(lost, static target => target.OnPointerCancel());
        NotifySelf<IPointerDrag>(carried, target => target.OnEndDrag(Now));
    }

    private readonly record struct EarlyDrag(
        SceneObject Touched,
        Vector2 Place,
        SceneObject Target,
        Vector2 End,
        double Time
    );
}
