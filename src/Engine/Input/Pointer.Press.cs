using System.Numerics;

namespace Lexora.Engine;

/// <content>Handles presses, which end as clicks or become drags.</content>
public sealed partial class Pointer
{
    /// <summary>Max seconds between two presses that count as a double click.</summary>
    public const double DoubleClickTime = 0.3;

    /// <summary>
    /// Max distance between two presses of a burst, in canvas units. Presses on the same object count as a double click
    /// at any distance.
    /// </summary>
    private const float DoubleClickDistance = 30;

    private SceneObject? pressed;
    private SceneObject? dragged;
    private SceneObject? lastPressHandler;
    private readonly PressBurst burst = new();

    /// <summary>The object that handled the first press of the current burst.</summary>
    private SceneObject? burstHandler;
    private double lastPress = double.NegativeInfinity;
    private int presses;
    private bool isStrayPress;
    private Vector2 start;
    private bool isPressRejected;

    /// <summary>Max seconds that objects move after a drop. They can't be dragged until they have arrived.</summary>
    private const double MaxMoveTime = 0.5;

    /// <summary>
    /// The current press if it started while input was blocked, where an object may still arrive, or while earlier
    /// drags were waiting. If it is on a draggable object, it is replayed as soon as that is possible. Clicks that end
    /// before aren't replayed, because a late click would surprise the player.
    /// </summary>
    private EarlyDrag? earlyDrag;

    /// <summary>Finished drags from one object to another that wait to be replayed.</summary>
    private readonly Queue<EarlyDrag> earlyDrags = [];

    /// <summary>Drags that were replayed since the current press started.</summary>
    private readonly List<EarlyDrag> replayedDrags = [];

    private double lastDrop = double.NegativeInfinity;
    private SceneObject? lastDropped;

    private PointerEvent Now => new(Position, PressCount: presses, IsStray: isStrayPress);

    /// <summary>
    /// The object that handles a press: the nearest one with <see cref="IPointerDown"/>, else the nearest clickable
    /// one.
    /// </summary>
    private static SceneObject? PressHandlerOf(SceneObject? touched) =>
        HandlerOf<IPointerDown>(touched) ?? HandlerOf<IPointerClick>(touched);

    /// <summary>Discards the finished drags that wait to be replayed.</summary>
    public void DiscardDrags() => earlyDrags.Clear();

    private bool Accepts(SceneObject? touched) => stage.InputModule.Accepts(touched, HandlerOf<IPointerClick>(touched));

    /// <summary>
    /// Whether a press or drag waits to be replayed and input isn't blocked. It may still have to wait for a moving
    /// object.
    /// </summary>
    private bool IsEarlyPressDue => (earlyDrag != null || earlyDrags.Count > 0) && !Blocker.IsBlocked;

    /// <summary>
    /// Raised for a press that reaches no object, for example because input is blocked or the object is moving.
    /// </summary>
    public event Action<PointerEvent>? PressMissed;

    private void ReportMissedPress()
    {
        if (pressed == null && PressTargetAt(Position) == null)
        {
            PressMissed?.Invoke(Now);
        }
    }

    private void BeginPress(bool isReplay = false)
    {
        // A rejected press is tried again in every frame, so that the pointer can slide onto an object that accepts it.
        var touched = PressTargetAt(Position);

        // A drag must not overtake earlier ones that still wait to be replayed. This doesn't apply while input is
        // blocked, because only objects that ignore the blocker can be pressed then, such as a list in a popup.
        var mustWait =
            !isReplay && earlyDrags.Count > 0 && !Blocker.IsBlocked && HandlerOf<IPointerDrag>(touched) != null;
        touched = mustWait ? null : touched;
        if (!isReplay)
        {
            replayedDrags.Clear();
        }

        earlyDrag =
            touched == null && (mustWait || Blocker.IsBlocked || AreObjectsMoving)
                ? new(DraggableAt(Position), Position)
                : null;
        isPressRejected = !Accepts(touched);
        if (isPressRejected)
        {
            return;
        }

        if (touched != null)
        {
            DiscardDragsIfBlocked();
        }

        pressed = touched;
        var pressHandler = PressHandlerOf(touched);
        var isQuick = Clock.Frame - lastPress < DoubleClickTime;
        presses = pressHandler != null && pressHandler == lastPressHandler && isQuick ? presses + 1 : 1;
        if (!burst.Continue() || Vector2.Distance(start, Position) > DoubleClickDistance)
        {
            burst.Start();
            burstHandler = pressHandler;
        }
        else
        {
            burstHandler ??= pressHandler;
        }

        isStrayPress = burstHandler != null && pressHandler != burstHandler;
        start = Position;
        lastPressHandler = pressHandler;
        lastPress = Clock.Frame;
        Notify<IPointerDrag>(touched, target => target.OnPotentialDrag(Now));
        Notify<IPointerDown>(touched, target => target.OnPointerDown(Now));
    }

    /// <summary>
    /// Replays the drags that a fast player made while input was blocked or objects were moving, unless other objects
    /// are in their place now.
    /// </summary>
    private void BeginEarlyPress()
    {
        var current = earlyDrag;
        var position = Position;
        if (!Blocker.IsBlocked)
        {
            foreach (var drag in earlyDrags)
            {
                drag.FollowObjects();
            }

            current?.FollowObjects();
        }

        while (!Blocker.IsBlocked && !IsDown && earlyDrags.TryPeek(out var drag) && !IsWaitingFor(drag))
        {
            earlyDrags.Dequeue();
            if (
                CarriedBy(drag) is { } carried
                && DraggableAt(drag.End) is { } target
                && carried != target
                && target == (drag.Target ?? target)
            )
            {
                ReplayDrag(drag.Place, drag.End);
                ReleasePress();
                replayedDrags.Add(drag);
                ForgetMovedObjects([.. replayedDrags, .. earlyDrags, .. current == null ? [] : new[] { current }]);
            }
        }

        earlyDrag = current;
        Position = position;
        if (current != null && !Blocker.IsBlocked && earlyDrags.Count == 0 && !IsWaitingFor(current))
        {
            earlyDrag = null;
            if (CarriedBy(current) != null)
            {
                ReplayDrag(current.Place, position);
            }
        }
    }

    private bool AreObjectsMoving => Clock.Frame - lastDrop < MaxMoveTime;

    /// <summary>Whether an object of the drag may still be moving to its place.</summary>
    private bool IsWaitingFor(EarlyDrag drag) =>
        AreObjectsMoving && (DraggableAt(drag.Place) == null || (drag.IsFinished && DraggableAt(drag.End) == null));

    /// <summary>The object that the drag would move now. Null if it isn't the one that the player meant.</summary>
    private SceneObject? CarriedBy(EarlyDrag drag) =>
        DraggableAt(drag.Place) is { } now && now == (drag.Carried ?? now) ? now : null;

    /// <summary>
    /// Whether the dragged object is being dropped where another one may still be arriving. The release waits for it,
    /// because the drop would have no effect yet.
    /// </summary>
    private bool IsDropTooEarly(Vector2 position) =>
        AreObjectsMoving
        && dragged?.Box.Contains(position) == true
        && !IsSamePlace(start, position, dragged)
        && DraggableAt(position) == null;

    /// <summary>
    /// Whether two positions are so close, compared to the size of the objects, that they belong to the same object.
    /// </summary>
    private static bool IsSamePlace(Vector2 one, Vector2 other, SceneObject sceneObject)
    {
        var size = sceneObject.Box.CanvasRect.Size;
        var distance = Vector2.Abs(one - other);
        return distance.X < size.Width / 2 && distance.Y < size.Height / 2;
    }

    /// <summary>
    /// After a replay, forgets the objects of other drags that are no longer in their places. Waiting drags then use
    /// the objects that are there now, because the player made them as if the replayed one had already been done.
    /// Replayed drags are then compared by position.
    /// </summary>
    private void ForgetMovedObjects(IEnumerable<EarlyDrag> later)
    {
        foreach (var drag in later)
        {
            drag.Carried = DraggableAt(drag.Place) == drag.Carried ? drag.Carried : null;
            drag.Target = DraggableAt(drag.End) == drag.Target ? drag.Target : null;
        }
    }

    /// <summary>
    /// Discards the waiting drags if the player uses an object while input is blocked, for example in a popup.
    /// Replaying the drags afterwards would surprise them.
    /// </summary>
    private void DiscardDragsIfBlocked()
    {
        if (Blocker.IsBlocked)
        {
            DiscardDrags();
        }
    }

    private void ReplayDrag(Vector2 from, Vector2 to)
    {
        Position = from;
        BeginPress(isReplay: true);
        Position = to;
        Drag();
    }

    private void QueueEarlyDrag()
    {
        if (earlyDrag is not { } drag)
        {
            return;
        }

        drag.Target = DraggableAt(Position);
        if (drag.Target == null ? !AreObjectsMoving : drag.Target == drag.Carried)
        {
            return;
        }

        drag.End = Position;
        drag.IsFinished = true;

        // The player may repeat a drag that seems to have no effect. Replaying both would undo the first one.
        var example = drag.Target ?? lastDropped!;
        if (!earlyDrags.Concat(replayedDrags).Any(other => drag.IsSameAs(other, example)))
        {
            earlyDrags.Enqueue(drag);
        }
    }

    /// <summary>
    /// Whether the current drag repeats one that was replayed after the press. The player didn't see its effect yet, and
    /// dropping the object would undo it.
    /// </summary>
    private bool IsRepetition =>
        dragged != null
        && replayedDrags.Exists(drag => new EarlyDrag(null, start) { End = Position }.IsSameAs(drag, dragged));

    private SceneObject? DraggableAt(Vector2 position) =>
        HandlerOf<IPointerDrag>(InteractableAt(position)) is { } handler
        && handler.Get<IPointerDrag>()!.DragThreshold < float.PositiveInfinity
            ? handler
            : null;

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

        if (carried != null)
        {
            lastDrop = Clock.Frame;
            lastDropped = carried;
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

    /// <summary>
    /// A drag that began while input was blocked or while objects were moving. It is replayed afterwards.
    /// </summary>
    private sealed class EarlyDrag(SceneObject? carried, Vector2 place)
    {
        public Vector2 Place { get; private set; } = place;

        private bool hasFollowed;

        /// <summary>Aims at the objects where they are now, because they may have fallen while input was blocked.</summary>
        public void FollowObjects()
        {
            if (!hasFollowed)
            {
                hasFollowed = true;
                Place = Carried is { IsActiveInScene: true } ? Carried.Box.CanvasCenter : Place;
                End = Target is { IsActiveInScene: true } ? Target.Box.CanvasCenter : End;
            }
        }

        /// <summary>The object at the start. Null if it was still moving there, so that any object is accepted.</summary>
        public SceneObject? Carried { get; set; } = carried;

        public bool IsFinished { get; set; }

        public Vector2 End { get; set; }

        /// <summary>The object at the end. Null if it was still moving there, so that any object is accepted.</summary>
        public SceneObject? Target { get; set; }

        /// <summary>Whether both drags have the same two objects, in any direction.</summary>
        /// <param name="example">Any of the objects. All have the same size.</param>
        public bool IsSameAs(EarlyDrag other, SceneObject example)
        {
            return (IsSame(Carried, Place, other.Carried, other.Place) && IsSame(Target, End, other.Target, other.End))
                || (IsSame(Carried, Place, other.Target, other.End) && IsSame(Target, End, other.Carried, other.Place));

            // Compare the positions if one of the objects is unknown.
            bool IsSame(SceneObject? mine, Vector2 myPlace, SceneObject? theirs, Vector2 theirPlace) =>
                mine != null && theirs != null ? mine == theirs : IsSamePlace(myPlace, theirPlace, example);
        }
    }
}
