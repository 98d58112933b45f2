using System.Numerics;

namespace Lexora.Engine;

/// <summary>The mouse or finger: finds what it touches and tells it.</summary>
public sealed partial class Pointer
{
    /// <summary>Who hasn't moved for so many seconds may have gone.</summary>
    private const double LongestPause = 10;

    private readonly Stage stage;
    private readonly Queue<Happening> queue = new();
    private TaskCompletionSource noticed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private double noticedAt = Clock.Real;
    private SceneObject? hovered;

    internal Pointer(Stage stage) => this.stage = stage;

    private enum Kind
    {
        Move,
        Down,
        Up,
        Scroll,
        Leave,
        Lose,
        Step,
        Click,
    }

    /// <summary>The last known place on the canvas.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>Whether something is being pressed or carried.</summary>
    public bool IsDown => pressed != null || dragged != null;

    /// <summary>The next sign of the player; there already as long as the last one isn't long ago.</summary>
    internal Task Player => Clock.Real - noticedAt < LongestPause ? Task.CompletedTask : noticed.Task;

    internal bool HasEvents => queue.Count > 0 || IsEarlyPressDue;

    public void Move(Vector2 position) => queue.Enqueue(new(Kind.Move, position));

    public void Press(Vector2 position) => queue.Enqueue(new(Kind.Down, position));

    public void Release(Vector2 position) => queue.Enqueue(new(Kind.Up, position));

    public void Scroll(Vector2 position, float turn) => queue.Enqueue(new(Kind.Scroll, position, turn));

    /// <summary>The pointer went out of the window and points at nothing.</summary>
    public void Leave() => queue.Enqueue(new(Kind.Leave, Position));

    /// <summary>The window lost the pointer: a running press ends without a release.</summary>
    public void Lose() => queue.Enqueue(new(Kind.Lose, Position));

    /// <summary>A tree is switched off or goes away, and a press or a look that was on it ends, and so does the choice of a key.</summary>
    internal void Forget(SceneObject tree)
    {
        if (hovered?.SelfAndAbove.Contains(tree) == true)
        {
            hovered = tree.Parent;
        }

        if (selected?.SelfAndAbove.Contains(tree) == true)
        {
            selected = null;
        }

        if ((pressed ?? dragged)?.SelfAndAbove.Contains(tree) == true)
        {
            EndPress();
        }
    }

    internal void Deliver()
    {
        if (queue.Count > 0)
        {
            noticedAt = Clock.Real;
            noticed.TrySetResult();
            noticed = new(TaskCreationOptions.RunContinuationsAsynchronously);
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

            Deliver(happening);
        }

        if (isTurnedAway)
        {
            BeginPress();
        }
        else if (IsEarlyPressDue)
        {
            BeginEarlyPress();
        }
    }

    private void Deliver(Happening happening)
    {
        switch (happening.Kind)
        {
            case Kind.Step:
                TakeStep(happening.Position);
                return;
            case Kind.Click:
                ClickNow();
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
                LetGo();
                break;
            case Kind.Move:
                Drag();
                break;
            case Kind.Scroll when OpenAt(Position) is { } touched && Accepts(touched):
                Tell<IPointerScroll>(touched, target => target.OnScroll(new(Position, happening.Turn)));
                break;
            case Kind.Lose:
                EndPress();
                break;
        }

        Hover(happening.Kind is Kind.Leave or Kind.Lose ? null : OpenAt(Position));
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
            Tell<IPointerHover>(left, static target => target.OnPointerExit());
            Tell<IPointerHover>(entered, static target => target.OnPointerEnter());
        }
    }

    /// <summary>The nearest object that answers: this one or one above it.</summary>
    public static SceneObject? HandlerOf<T>(SceneObject? touched)
        where T : class
    {
        while (
            touched != null
            && (touched.IsDestroyed || !touched.Components.Any(static component => component is T && component.IsAwake))
        )
        {
            touched = touched.Parent;
        }

        return touched;
    }

    /// <summary>Tells all that answer on the nearest object that does.</summary>
    public static void Tell<T>(SceneObject? touched, Action<T> tell)
        where T : class => TellSelf(HandlerOf<T>(touched), tell);

    private static void TellSelf<T>(SceneObject? handler, Action<T> tell)
        where T : class
    {
        foreach (var component in handler?.Components.ToArray() ?? [])
        {
            if (component is not T target || !component.IsAwake)
            {
                continue;
            }

            try
            {
                tell(target);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Pointer] {component.GetType().Name} failed to answer the pointer");
            }
        }
    }

    private readonly record struct Happening(Kind Kind, Vector2 Position, float Turn = 0);
}
