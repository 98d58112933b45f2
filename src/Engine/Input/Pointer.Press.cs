using System.Numerics;

namespace Lexora.Engine;

/// <content>A press, and the drag that it may become.</content>
public sealed partial class Pointer
{
    /// <summary>Presses on the same thing that follow each other more quickly are counted together.</summary>
    private const double CountedPause = 0.3;

    private SceneObject? pressed;
    private SceneObject? dragged;
    private SceneObject? lastTaker;
    private double lastPress = double.NegativeInfinity;
    private int presses;
    private Vector2 start;
    private bool isTurnedAway;

    /// <summary>Seconds after which nobody expects a drag any more that input held back.</summary>
    private const double LongestDelay = 2;

    /// <summary>What was taken while input was held back, and where. A button that was pressed then is not: that would come as a surprise.</summary>
    private (SceneObject Touched, Vector2 Place)? early;

    /// <summary>Drags that began and ended while input was held back.</summary>
    private readonly Queue<EarlyDrag> earlyDrags = [];

    private PointerEvent Now => new(Position, Presses: presses);

    /// <summary>Who answers a press: the nearest that hears it begin, else the nearest that can be clicked.</summary>
    private static SceneObject? TakerOf(SceneObject? touched) =>
        HandlerOf<IPointerDown>(touched) ?? HandlerOf<IPointerClick>(touched);

    private bool Accepts(SceneObject? touched) => stage.InputModule.Accepts(touched, HandlerOf<IPointerClick>(touched));

    /// <summary>Whether a press that came too early can begin now.</summary>
    private bool IsEarlyPressDue => (early != null || earlyDrags.Count > 0) && !Blocker.IsBlocked;

    private void BeginPress()
    {
        // A press that may not begin here is tried anew in every frame, so that it can slide to where it may.
        var touched = OpenAt(Position);
        early =
            touched == null && UsableAt(Position) is { } closed && HandlerOf<IPointerDrag>(closed) != null
                ? (closed, Position)
                : null;
        isTurnedAway = !Accepts(touched);
        if (isTurnedAway)
        {
            return;
        }

        (pressed, start) = (touched, Position);
        var taker = TakerOf(touched);
        presses = taker == lastTaker && Clock.Frame - lastPress < CountedPause ? presses + 1 : 1;
        (lastTaker, lastPress) = (taker, Clock.Frame);
        Tell<IPointerDrag>(touched, target => target.OnPotentialDrag(Now));
        Tell<IPointerDown>(touched, target => target.OnPointerDown(Now));
    }

    /// <summary>A quick player presses before the game listens again: the thing is taken as it was pressed, if it still lies there.</summary>
    private void BeginEarlyPress()
    {
        var (held, position) = (early, Position);
        while (!Blocker.IsBlocked && pressed == null && dragged == null && earlyDrags.TryDequeue(out var drag))
        {
            if (
                Clock.Frame - drag.Time < LongestDelay
                && UsableAt(drag.Place) == drag.Touched
                && UsableAt(drag.End) == drag.Target
            )
            {
                TakeUp(drag.Place, drag.End);
                LetGo();
            }
        }

        (early, Position) = (held, position);
        if (!Blocker.IsBlocked && held is var (touched, place))
        {
            early = null;
            if (UsableAt(place) == touched)
            {
                TakeUp(place, position);
            }
        }
    }

    private void TakeUp(Vector2 from, Vector2 to)
    {
        Position = from;
        BeginPress();
        Position = to;
        Drag();
    }

    /// <summary>Only what was carried from one thing to another is done later. A click would come as a surprise.</summary>
    private void KeepEarlyDrag()
    {
        if (
            early is var (touched, place)
            && UsableAt(Position) is { } target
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

        TellSelf<IPointerDrag>(dragged, target => target.OnDrag(Now));
    }

    private void BeginDrag(SceneObject handler)
    {
        dragged = handler;
        var taker = TakerOf(pressed);
        if (taker != handler)
        {
            pressed = null;
            Tell<IPointerLost>(taker, static target => target.OnPointerLost());
        }

        TellSelf<IPointerDrag>(handler, target => target.OnBeginDrag(Now));
    }

    private void LetGo()
    {
        KeepEarlyDrag();
        var (released, carried) = (pressed, dragged);
        (pressed, dragged, early, isTurnedAway) = (null, null, null, false);
        if (released == null && carried == null)
        {
            return;
        }

        var below = UsableAt(Position);
        Tell<IPointerUp>(released, target => target.OnPointerUp(Now));
        if (HandlerOf<IPointerClick>(released) is { } click && click == HandlerOf<IPointerClick>(below))
        {
            Tell<IPointerClick>(click, target => target.OnPointerClick(Now));
        }
        else if (carried != null && below != carried)
        {
            Tell<IPointerDrop>(below, target => target.OnDrop(carried));
        }

        TellSelf<IPointerDrag>(carried, target => target.OnEndDrag(Now));
    }

    private void EndPress()
    {
        var (lost, carried) = (pressed, dragged);
        (pressed, dragged, early, isTurnedAway) = (null, null, null, false);
        earlyDrags.Clear();
        Tell<IPointerLost>(lost, static target => target.OnPointerLost());
        TellSelf<IPointerDrag>(carried, target => target.OnEndDrag(Now));
    }

    private readonly record struct EarlyDrag(
        SceneObject Touched,
        Vector2 Place,
        SceneObject Target,
        Vector2 End,
        double Time
    );
}
