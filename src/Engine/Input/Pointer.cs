using System.Numerics;

namespace Lexora.Engine;

/// <summary>The mouse or finger. Finds the objects below it and notifies them.</summary>
public sealed partial class Pointer
{
    /// <summary>Seconds without input after which the player may be away.</summary>
    private const double PlayerIdleTime = 10;

    private readonly Stage stage;
    private readonly Queue<InputEvent> queue = new();
    private TaskCompletionSource nextInput = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private double lastInputTime = Clock.Real;
    private SceneObject? hovered;

    /// <summary>Whether <see cref="hovered"/> accepted input when its hover was last reported.</summary>
    private bool isHoverAccepted = true;

    internal Pointer(Stage stage) => this.stage = stage;

    private enum Kind
    {
        Move,
        Down,
        Up,
        Scroll,
        Leave,
        Cancel,
        Step,
        Tab,
        Click,
        Letter,
    }

    /// <summary>Raised in each frame in which the player has moved the pointer, clicked or pressed a key.</summary>
    public event Action? InputReceived;

    /// <summary>Raised when the player releases the pointer anywhere, before the object below it is clicked.</summary>
    public event Action? Released;

    /// <summary>Last known position on the canvas.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>Whether an object is being pressed or dragged.</summary>
    public bool IsDown => pressed != null || dragged != null;

    /// <summary>Whether the last input came from a finger. A finger shows no hover effects.</summary>
    public bool IsTouch { get; set; }

    /// <summary>Whether the mouse pointer should look like a hand, because it is over something that it can use.</summary>
    public bool ShowsHand =>
        HandlerOf<IPointerHover>(dragged ?? hovered)?.Get<IPointerHover>() is { ShowsHand: true }
        && (dragged != null || Accepts(hovered));

    /// <summary>Completes with the player's next input; already completed if the last input was recent.</summary>
    internal Task PlayerActive => Clock.Real - lastInputTime < PlayerIdleTime ? Task.CompletedTask : nextInput.Task;

    internal bool HasEvents => queue.Count > 0 || IsEarlyPressDue || IsHoverOutdated;

    /// <summary>Whether a tutorial has started or ended under the resting pointer.</summary>
    private bool IsHoverOutdated => hovered != null && Accepts(hovered) != isHoverAccepted;

    public void Move(Vector2 position) => queue.Enqueue(new(Kind.Move, position));

    public void Press(Vector2 position) => queue.Enqueue(new(Kind.Down, position));

    public void Release(Vector2 position) => queue.Enqueue(new(Kind.Up, position));

    public void Scroll(Vector2 position, float amount) => queue.Enqueue(new(Kind.Scroll, position, amount));

    /// <summary>Called when the pointer has left the window.</summary>
    public void Leave() => queue.Enqueue(new(Kind.Leave, default));

    /// <summary>Ends the current press without a release, for example when the window has lost the pointer.</summary>
    public void Cancel() => queue.Enqueue(new(Kind.Cancel, default));

    /// <summary>Ends a press, a hover and a keyboard selection in a tree that is deactivated or removed.</summary>
    internal void CancelInputOn(SceneObject tree)
    {
        if (hovered?.SelfAndAncestors.Contains(tree) == true)
        {
            hovered = tree.Parent;
        }

        selections.RemoveAll(selected => selected.SelfAndAncestors.Contains(tree));
        if ((pressed ?? dragged)?.SelfAndAncestors.Contains(tree) == true)
        {
            CancelPress();
        }
    }

    internal void Dispatch()
    {
        if (queue.Count > 0)
        {
            lastInputTime = Clock.Real;
            nextInput.TrySetResult();
            nextInput = new(TaskCreationOptions.RunContinuationsAsynchronously);
            InputReceived?.Invoke();
        }

        if (IsEarlyPressDue)
        {
            BeginEarlyPress();
        }

        while (queue.TryPeek(out var inputEvent))
        {
            if (inputEvent.Kind == Kind.Up && IsDropTooEarly(inputEvent.Position))
            {
                break;
            }

            queue.Dequeue();

            // Skip moves that are directly followed by another one, because only the last position matters.
            if (inputEvent.Kind == Kind.Move && queue.TryPeek(out var next) && next.Kind == Kind.Move)
            {
                continue;
            }

            Dispatch(inputEvent);
        }

        if (isPressRejected)
        {
            BeginPress();
        }
        else if (IsEarlyPressDue)
        {
            BeginEarlyPress();
        }

        if (IsHoverOutdated)
        {
            Hover(hovered);
        }
    }

    private void Dispatch(InputEvent inputEvent)
    {
        if (inputEvent.Kind is Kind.Step or Kind.Tab or Kind.Click or Kind.Letter)
        {
            DispatchKey(inputEvent);
            return;
        }

        if (inputEvent.Kind is not (Kind.Leave or Kind.Cancel))
        {
            Position = inputEvent.Position;
        }

        switch (inputEvent.Kind)
        {
            case Kind.Down when pressed == null && dragged == null:
                selections.Clear();
                BeginPress();
                ReportMissedPress();
                break;
            case Kind.Up when IsRepetition:
                CancelPress();
                break;
            case Kind.Up:
                Released?.Invoke();
                ReleasePress();
                break;
            case Kind.Move:
                Drag();
                break;
            case Kind.Scroll when PressTargetAt(Position) is { } touched && Accepts(touched):
                Notify<IPointerScroll>(touched, target => target.OnScroll(new(Position, inputEvent.Amount)));
                break;
            case Kind.Cancel:
                CancelPress();
                break;
        }

        Hover(inputEvent.Kind is Kind.Leave or Kind.Cancel ? null : PressTargetAt(Position));
    }

    /// <summary>
    /// Whether an object that the pointer enters now should be highlighted. False during a press or drag, for touches,
    /// and while a tutorial restricts the input to other objects.
    /// </summary>
    public bool ShowsHoverOn(SceneObject sceneObject) => !IsDown && !IsTouch && Accepts(sceneObject);

    /// <summary>
    /// Reports which object is under the pointer, even if a tutorial restricts the input to others. Reports the same
    /// object again when this restriction changes, so that it can update its hover effect.
    /// </summary>
    private void Hover(SceneObject? entered)
    {
        var isAccepted = Accepts(entered);
        var hasAcceptanceChanged = isAccepted != isHoverAccepted;
        if (entered == hovered && !hasAcceptanceChanged)
        {
            return;
        }

        var left = hovered;
        hovered = entered;
        isHoverAccepted = isAccepted;
        if (hasAcceptanceChanged || HandlerOf<IPointerHover>(left) != HandlerOf<IPointerHover>(entered))
        {
            Notify<IPointerHover>(left, static target => target.OnPointerExit());
            Notify<IPointerHover>(entered, static target => target.OnPointerEnter());
        }
    }

    /// <summary>
    /// Returns the touched object or, if it has no active component of type T, its nearest ancestor that has one.
    /// </summary>
    public static SceneObject? HandlerOf<T>(SceneObject? touched)
        where T : class
    {
        while (
            touched != null
            && (
                touched.IsDestroyed
                || !touched.Components.Any(static component => component is T && component.IsActiveAndEnabled)
            )
        )
        {
            touched = touched.Parent;
        }

        return touched;
    }

    /// <summary>
    /// Calls a method of all active components of type T on the touched object or, if it has none, on its nearest
    /// ancestor that has any.
    /// </summary>
    public static void Notify<T>(SceneObject? touched, Action<T> notify)
        where T : class => NotifySelf(HandlerOf<T>(touched), notify);

    private static void NotifySelf<T>(SceneObject? handler, Action<T> notify)
        where T : class
    {
        foreach (var component in handler?.Components.ToArray() ?? [])
        {
            if (component is not T target || !component.IsActiveAndEnabled)
            {
                continue;
            }

            try
            {
                notify(target);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Pointer] {component.GetType().Name} failed to handle a pointer event");
            }
        }
    }

    private readonly record struct InputEvent(Kind Kind, Vector2 Position, float Amount = 0, string Letter = "");
}
