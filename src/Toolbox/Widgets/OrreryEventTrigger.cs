/*
 * Turns raw pointer events into callbacks and then hands each press, release, click, drag or
 * scroll event to PassOn. OnPointerDown records where and when a press starts, and TrackPointer
 * updates the last position and CurrentDelta during drags and on release. On release, RaiseGesture
 * compares start and end to report a swipe, a tap or nothing. Swipe and tap distances are
 * fractions of the screen size, so the thresholds don't depend on the resolution.
 */
namespace OrreryGames.UI;

/// <summary>Recognizes taps, swipes and drags on objects that aren't buttons.</summary>
public sealed class OrreryEventTrigger
    : VexEventHandler,
        IPointerDown,
        IPointerUp,
        IPointerClick,
        IPointerDrag,
        IPointerScroll,
        IPointerHover
{
    private Vector2 DownPosition;
    private Vector2 LastPosition;
    /// <summary>
    /// Until the first press, the elapsed time is infinite, so a release without a press exceeds
    /// any finite time limit and raises no gesture.
    /// </summary>
    private double DownTime = double.NegativeInfinity;
    /// <summary>
    /// Lets the first swipe pass the ReuseSwipeTimeThreshold check, whatever its value.
    /// </summary>
    private double LastSwipeTime = double.NegativeInfinity;

    public enum SwipeDirection
    {
        Left,
        Right,
        Up,
        Down,
    }

    /// <summary>Whether drag distances are reported relative to the size of the screen.</summary>
    public bool ScaleDelta { get; init; } = true;

    /// <summary>Max distance that the pointer may move during a tap, relative to the size of the screen.</summary>
    public float ClickOffsetThreshold { get; init; } = 0.01f;

    public float ClickTimeThreshold { get; init; } = 0.5f;

    public bool SwipeHorizontal { get; init; }

    public bool SwipeVertical { get; init; }

    /// <summary>Min distance of a swipe, relative to the size of the screen.</summary>
    public float SwipeOffsetThreshold { get; init; } = 0.1f;

    public float SwipeTimeThreshold { get; init; } = 1;

    /// <summary>Seconds after a swipe during which further swipes are ignored.</summary>
    public float ReuseSwipeTimeThreshold { get; init; }

    public Action? OnClicked { get; set; }

    public Action<SwipeDirection>? OnSwiped { get; set; }

    public Action<Vector2>? OnDragging { get; set; }

    public Action<Vector2>? OnBeginDragging { get; set; }

    public Action<Vector2>? OnEndDragging { get; set; }

    public Action<Vector2>? OnPressedDown { get; set; }

    public Action<Vector2>? OnPressedUp { get; set; }

    public Action<Vector2>? OnScrolled { get; set; }

    public Action? OnPointerEntered { get; set; }

    public Action? OnPointerExited { get; set; }

    /// <summary>Distance of the last pointer movement in canvas units.</summary>
    public Vector2 CurrentDelta { get; private set; }

    /// <summary>
    /// Requires that the object is on a stage. Dividing by this size scales X by the width and Y by
    /// the height.
    /// </summary>
    private Vector2 Screen => Object.Stage!.Root.Box.ActualSize;

    /// <summary>
    /// Adds a Group if the object has none, so the call also works without any setup.
    /// </summary>
    public void SetInputEnabled(bool enabled) => (Get<Group>() ?? Object.Add(new Group())).BlocksPointer = enabled;

    public void OnPointerDown(PointerEvent press)
    {
        DownPosition = press.Position;
        LastPosition = press.Position;
        CurrentDelta = Vector2.Zero;
        DownTime = Clock.Frame;
        OnPressedDown?.Invoke(press.Position);
        PassOn<IPointerDown>(press, below => below.OnPointerDown(press));
    }

    public void OnPointerUp(PointerEvent release)
    {
        // Must run before RaiseGesture, which takes LastPosition as the end of the movement.
        TrackPointer(release);
        OnPressedUp?.Invoke(release.Position);
        RaiseGesture();
        PassOn<IPointerUp>(release, below => below.OnPointerUp(release));
    }

    /// <summary>
    /// Doesn't raise OnClicked: taps are recognized on release in RaiseGesture, with this
    /// component's own distance and time limits.
    /// </summary>
    public void OnPointerClick(PointerEvent press) =>
        PassOn<IPointerClick>(press, below => below.OnPointerClick(press));

    public void OnBeginDrag(PointerEvent move)
    {
        OnBeginDragging?.Invoke(move.Position);
        PassOn<IPointerDrag>(move, below => below.OnBeginDrag(move));
    }

    public void OnDrag(PointerEvent move)
    {
        TrackPointer(move);
        // With a screen of 1000 by 2000, a movement of (50, 100) is reported as (0.05, 0.05), or
        // unchanged without ScaleDelta.
        OnDragging?.Invoke(ScaleDelta ? CurrentDelta / Screen : CurrentDelta);
        PassOn<IPointerDrag>(move, below => below.OnDrag(move));
    }

    public void OnEndDrag(PointerEvent move)
    {
        OnEndDragging?.Invoke(move.Position);
        PassOn<IPointerDrag>(move, below => below.OnEndDrag(move));
    }

    public void OnScroll(PointerEvent scroll)
    {
        // The scroll amount is reported as Y, and X is always 0.
        OnScrolled?.Invoke(new(0, scroll.Scroll));
        PassOn<IPointerScroll>(scroll, below => below.OnScroll(scroll));
    }

    public void OnPointerEnter() => OnPointerEntered?.Invoke();

    public void OnPointerExit() => OnPointerExited?.Invoke();

    private void TrackPointer(PointerEvent pointer)
    {
        CurrentDelta = pointer.Position - LastPosition;
        LastPosition = pointer.Position;
    }

    private void RaiseGesture()
    {
        // On a screen of 1000 by 2000, moving from (100, 500) to (300, 600) gives (0.2, 0.05). Its
        // length of about 0.21 exceeds the default swipe threshold of 0.1, so with SwipeHorizontal
        // this is a swipe to the right if it took at most a second.
        var movement = (LastPosition - DownPosition) / Screen;
        var time = Clock.Frame - DownTime;
        if (GetSwipeDirection(movement, time) is { } direction)
        {
            // A swipe that comes too early is dropped here. It doesn't reach the tap check, and it
            // doesn't extend the waiting time because LastSwipeTime stays the same.
            if (Clock.Frame - LastSwipeTime >= ReuseSwipeTimeThreshold)
            {
                LastSwipeTime = Clock.Frame;
                OnSwiped?.Invoke(direction);
            }
        }
        else if (time <= ClickTimeThreshold && movement.Length() <= ClickOffsetThreshold)
        {
            OnClicked?.Invoke();
        }
    }

    /// <summary>
    /// Returns null if the movement is too short, too slow or in a direction that isn't enabled,
    /// and the caller then checks for a tap. The horizontal case comes first but needs X to be
    /// strictly larger, so an exact diagonal can only be vertical. Y grows downward, so a negative
    /// Y means up.
    /// </summary>
    private SwipeDirection? GetSwipeDirection(Vector2 movement, double time) =>
        movement switch
        {
            _ when movement.Length() < SwipeOffsetThreshold || time > SwipeTimeThreshold => null,
            _ when SwipeHorizontal && MathF.Abs(movement.X) > MathF.Abs(movement.Y) => movement.X > 0
                ? SwipeDirection.Right
                : SwipeDirection.Left,
            _ when SwipeVertical && movement.Y != 0 => movement.Y < 0 ? SwipeDirection.Up : SwipeDirection.Down,
            _ => null,
        };
}
