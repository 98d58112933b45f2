using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Lexora.Engine;

public sealed partial class Animator
{
    private readonly Dictionary<Clip.AnimationEvent, Action> eventHandlers = [];
    private int nextEvent;

    private void BindEvents()
    {
        foreach (var moment in plan.States.SelectMany(static each => each.Clip.Events).Distinct())
        {
            eventHandlers[moment] = Bind(moment);
        }
    }

    /// <summary>Calls what has come due; false when a call led the animator elsewhere.</summary>
    private bool InvokeDueEvents()
    {
        var (moments, entry) = (state.Clip.Events, entries);
        while (nextEvent < moments.Count && moments[nextEvent].Time <= time + Engine.Clock.Tolerance)
        {
            var moment = moments[nextEvent++];
            try
            {
                eventHandlers[moment]();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Animator] {moment.Method} failed on '{Object.Name}'");
            }

            if (entries != entry || !IsActiveAndEnabled)
            {
                return false;
            }
        }

        return true;
    }

    [UnconditionalSuppressMessage("Trimming", "IL2075", Justification = "All of our own assemblies are kept whole.")]
    private Action Bind(Clip.AnimationEvent moment)
    {
        Type[] arguments = moment.Argument == null ? [] : [moment.Argument.GetType()];
        foreach (var component in Object.Components)
        {
            if (
                component
                    .GetType()
                    .GetMethod(
                        moment.Method,
                        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic,
                        arguments
                    )
                is not { } method
            )
            {
                continue;
            }

            switch (moment.Argument)
            {
                case int number:
                    var take = method.CreateDelegate<Action<int>>(component);
                    return () => take(number);
                case string text:
                    var notify = method.CreateDelegate<Action<string>>(component);
                    return () => notify(text);
                default:
                    return method.CreateDelegate<Action>(component);
            }
        }

        throw new InvalidOperationException(
            $"No component of '{Object.Name}' has the method {moment.Method}({string.Join(", ", arguments.Select(static type => type.Name))})."
        );
    }
}
