/*
 * Calls component methods at set times of the playing clip. OnCreated calls BindEvents, which
 * resolves each event to a delegate, so playback needs only a dictionary lookup. Advance calls
 * InvokeDueEvents after it has moved time and shown the frame. Enter, GoToStart and the restart of
 * a loop also set the cursor nextEvent, because it must match time.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Lexora.Engine;

public sealed partial class Animator
{
    /// <summary>
    /// Keys compare by value, so events with equal time, method and argument share one delegate,
    /// even across clips.
    /// </summary>
    private readonly Dictionary<Clip.AnimationEvent, Action> eventHandlers = [];
    private int nextEvent;

    private void BindEvents()
    {
        foreach (var animationEvent in stateMachine.States.SelectMany(static each => each.Clip.Events).Distinct())
        {
            eventHandlers[animationEvent] = Bind(animationEvent);
        }
    }

    /// <summary>
    /// Raises all events that are due. Returns false if one of them changed the state or disabled the animator.
    /// </summary>
    private bool InvokeDueEvents()
    {
        var events = state.Clip.Events;
        // Enter increments entries, so the comparison below also notices a handler that enters the
        // same state again.
        var entry = entries;
        while (nextEvent < events.Count && events[nextEvent].Time <= time + Engine.Clock.Tolerance)
        {
            // Moves on before the call, so that a failing event isn't repeated and a position set
            // by Enter inside the handler isn't overwritten.
            var animationEvent = events[nextEvent++];
            try
            {
                eventHandlers[animationEvent]();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Animator] {animationEvent.Method} failed on '{Object.Name}'");
            }

            if (entries != entry || !IsActiveAndEnabled)
            {
                return false;
            }
        }

        return true;
    }

    [UnconditionalSuppressMessage("Trimming", "IL2075", Justification = "Our own assemblies aren't trimmed.")]
    private Action Bind(Clip.AnimationEvent animationEvent)
    {
        Type[] arguments = animationEvent.Argument == null ? [] : [animationEvent.Argument.GetType()];
        foreach (var component in Object.Components)
        {
            // Private methods are found only if the component's own class declares them, not a
            // base class.
            if (
                component
                    .GetType()
                    .GetMethod(
                        animationEvent.Method,
                        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic,
                        arguments
                    )
                is not { } method
            )
            {
                continue;
            }

            switch (animationEvent.Argument)
            {
                case int number:
                    var withNumber = method.CreateDelegate<Action<int>>(component);
                    return () => withNumber(number);
                case string text:
                    var withText = method.CreateDelegate<Action<string>>(component);
                    return () => withText(text);
                default:
                    return method.CreateDelegate<Action>(component);
            }
        }

        // Thrown while binding, so a misspelled method shows up before the clip plays.
        throw new InvalidOperationException(
            $"No component of '{Object.Name}' has the method {animationEvent.Method}({string.Join(", ", arguments.Select(static type => type.Name))})."
        );
    }
}
