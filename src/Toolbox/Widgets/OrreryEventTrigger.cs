namespace OrreryGames.UI;

/// <summary>Tells taps, swipes and drags apart on anything that isn't a button.</summary>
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
    private double DownTime = double.NegativeInfinity;
    private double LastSwipeTime = double.NegativeInfinity;

    public enum SwipeDirection
    {
        Left,
        Right,
        Up,
        Down,
    }

    /// <summary>Tells drags in parts of the screen.</summary>
    public bool ScaleDelta { get; init; } = true;

    /// <summary>How far a tap may wander, as a part of the screen.</summary>
    public float ClickOffsetThreshold { get; init; } = 0.01f;

    public float ClickTimeThreshold { get; init; } = 0.5f;

    public bool SwipeHorizontal { get; init; }

    public bool SwipeVertical { get; init; }

    /// <summary>How far a swipe has to go, as a part of the screen.</summary>
    public float SwipeOffsetThreshold { get; init; } = 0.1f;

    public float SwipeTimeThreshold { get; init; } = 1;

    /// <summary>Seconds after a swipe in which no other counts.</summary>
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

    /// <summary>How far the pointer came with its last move, on the canvas.</summary>
    public Vector2 CurrentDelta { get; private set; }

    private Vector2 Screen => Object.Stage!.Root.Box.ActualSize;

    public void SetInputEnabled(bool enabled) => (Get<Group>() ?? Object.Add(new Group())).BlocksPointer = enabled;

    public void OnPointerDown(PointerEvent press)
    {
        (DownPosition, LastPosition, CurrentDelta, DownTime) = (
            press.Position,
            press.Position,
            Vector2.Zero,
            Clock.Frame
        );
        OnPressedDown?.Invoke(press.Position);
        PassOn<IPointerDown>(press, below => below.OnPointerDown(press));
    }

    public void OnPointerUp(PointerEvent release)
    {
        TrackPointer(release);
        OnPressedUp?.Invoke(release.Position);
        RaiseGesture();
        PassOn<IPointerUp>(release, below => below.OnPointerUp(release));
    }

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
        OnDragging?.Invoke(ScaleDelta ? CurrentDelta / Screen : CurrentDelta);
        PassOn<IPointerDrag>(move, below => below.OnDrag(move));
    }

    public void OnEndDrag(PointerEvent move)
    {
        OnEndDragging?.Invoke(move.Position);
        PassOn<IPointerDrag>(move, below => below.OnEndDrag(move));
    }

    public void OnScroll(PointerEvent turn)
    {
        OnScrolled?.Invoke(new(0, turn.Scroll));
        PassOn<IPointerScroll>(turn, below => below.OnScroll(turn));
    }

    public void OnPointerEnter() => OnPointerEntered?.Invoke();

    public void OnPointerExit() => OnPointerExited?.Invoke();

    private void TrackPointer(PointerEvent pointer) =>
        (CurrentDelta, LastPosition) = (pointer.Position - LastPosition, pointer.Position);

    private void RaiseGesture()
    {
        var way = (LastPosition - DownPosition) / Screen;
        var time = Clock.Frame - DownTime;
        if (SwipeOf(way, time) is { } direction)
        {
            if (Clock.Frame - LastSwipeTime >= ReuseSwipeTimeThreshold)
            {
                LastSwipeTime = Clock.Frame;
                OnSwiped?.Invoke(direction);
            }
        }
        else if (time <= ClickTimeThreshold && way.Length() <= ClickOffsetThreshold)
        {
            OnClicked?.Invoke();
        }
    }

    private SwipeDirection? SwipeOf(Vector2 way, double time) =>
        way switch
        {
            _ when way.Length() < SwipeOffsetThreshold || time > SwipeTimeThreshold => null,
            _ when SwipeHorizontal && MathF.Abs(way.X) > MathF.Abs(way.Y) => way.X > 0
                ? SwipeDirection.Right
                : SwipeDirection.Left,
            _ when SwipeVertical && way.Y != 0 => way.Y < 0 ? SwipeDirection.Up : SwipeDirection.Down,
            _ => null,
        };
}
