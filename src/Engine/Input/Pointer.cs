using System.Numerics;

namespace Lexora.Engine;

/// <summary>The mouse or finger: finds what it touches and tells it.</summary>
public sealed partial class Pointer
{
    /// <summary>Who hasn't moved for so many seconds may have gone.</summary>
    private const double PlayerIdleTime = 10;

    private readonly Stage stage;
    private readonly Queue<InputEvent> queue = new();
    private TaskCompletionSource nextInput = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private double lastInputTime = Clock.Real;
    private SceneObject? hovered;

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
    }

    /// <summary>The last known place on the canvas.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>Whether something is being pressed or carried.</summary>
    public bool IsDown => pressed != null || dragged != null;

    /// <summary>The next sign of the player; there already as long as the last one isn't long ago.</summary>
    internal Task Player => Clock.Real - lastInputTime < PlayerIdleTime ? Task.CompletedTask : nextInput.Task;

    internal bool HasEvents => queue.Count > 0 || IsEarlyPressDue;

    public void Move(Vector2 position) => queue.Enqueue(new(Kind.Move, position));

    public void Press(Vector2 position) => queue.Enqueue(new(Kind.Down, position));

    public void Release(Vector2 position) => queue.Enqueue(new(Kind.Up, position));

    public void Scroll(Vector2 position, float turn) => queue.Enqueue(new(Kind.Scroll, position, turn));

    /// <summary>The pointer went out of the window and points at nothing.</summary>
    public void Leave() => queue.Enqueue(new(Kind.Leave, Position));

    /// <summary>The window lost the pointer: a running press ends without a release.</summary>
    public void Cancel() => queue.Enqueue(new(Kind.Cancel, Position));

    /// <summary>A tree is switched off or goes away, and a press or a look that was on it ends, and so does the choice of a key.</summary>
    internal void CancelInputOn(SceneObject tree)
    {
        if (hovered?.SelfAndAncestors.Contains(tree) == true)
        {
            hovered = tree.Parent;
        }

        if (selected?.SelfAndAncestors.Contains(tree) == true)
        {
            selected = null;
        }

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
        }

        if (IsEarlyPressDue)
        {
            BeginEarlyPress();
        }

        while (queue.TryDequeue(out var happening))
        {
            // Only the newest of several moves in a row is worth a look.
            if (happening.Kind == Kind.Move && queue.TryPeek(out var next) && next.Kind == Kind.Move)
            {
                continue;
            }

            Dispatch(happening);
        }

        if (isPressRejected)
        {
            BeginPress();
        }
        else if (IsEarlyPressDue)
        {
            BeginEarlyPress();
        }
    }

    private void Dispatch(InputEvent happening)
    {
        switch (happening.Kind)
        {
            case Kind.Step:
                MoveSelection(happening.Position);
                return;
            case Kind.Tab:
                MoveSelection((int)happening.Turn);
                return;
            case Kind.Click:
                PerformClick();
                return;
        }

        Position = happening.Position;
        switch (happening.Kind)
        {
            case Kind.Down when pressed == null && dragged == null:
                selected = null;
                BeginPress();
                break;
            case Kind.Up:
                ReleasePress();
                break;
            case Kind.Move:
                Drag();
                break;
            case Kind.Scroll when PressTargetAt(Position) is { } touched && Accepts(touched):
                Notify<IPointerScroll>(touched, target => target.OnScroll(new(Position, happening.Turn)));
                break;
            case Kind.Cancel:
                CancelPress();
                break;
        }

        Hover(happening.Kind is Kind.Leave or Kind.Cancel ? null : PressTargetAt(Position));
    }

    private void Hover(SceneObject? now)
    {
        if (now == hovered)
        {
            return;
        }

        var (left, entered) = (hovered, now);
        hovered = now;
        if (HandlerOf<IPointerHover>(left) != HandlerOf<IPointerHover>(entered))
        {
            Notify<IPointerHover>(left, static target => target.OnPointerExit());
            Notify<IPointerHover>(entered, static target => target.OnPointerEnter());
        }
    }

    /// <summary>The nearest object that answers: this one or one above it.</summary>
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

    /// <summary>Tells all that answer on the nearest object that does.</summary>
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
                Log.Exception(exception, $"[Pointer] {component.GetType().Name} failed to answer the pointer");
            }
        }
    }

    private readonly record struct InputEvent(Kind Kind, Vector2 Position, float Turn = 0);
}
