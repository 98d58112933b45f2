/*
 * Turns the moments of the clips into calls on the object's components. BindMoments must run
 * first, because CallMoments only looks up the delegates that it has prepared. The index
 * nextMoment marks the first moment not yet called, and CallMoments only moves it forward.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Lexora.Engine;

public sealed partial class Animator
{
    private readonly Dictionary<Clip.Moment, Action> calls = [];
    private int nextMoment;

    private void BindMoments()
    {
        foreach (var moment in plan.States.SelectMany(static each => each.Clip.Moments).Distinct())
        {
            calls[moment] = Bind(moment);
        }
    }

    /// <summary>Calls what has come due; false when a call led the animator elsewhere.</summary>
    private bool CallMoments()
    {
        // Keeps the list and the entry count from before the calls, since a call can replace the
        // state.
        var (moments, entry) = (state.Clip.Moments, entries);
        // Stops at the first moment that isn't due, so the list must be sorted by time. With
        // moments at 0.2, 0.5 and 0.9 and a time of 0.5, the first two are called in one pass.
        while (nextMoment < moments.Count && moments[nextMoment].Time <= time + Engine.Clock.Slack)
        {
            var moment = moments[nextMoment++];
            try
            {
                calls[moment]();
            }
            catch (Exception exception)
            {
                // A failure is logged and the loop goes on, so later moments still get their call.
                Log.Exception(exception, $"[Animator] {moment.Method} failed on '{Object.Name}'");
            }

            if (entries != entry || !IsAwake)
            {
                return false;
            }
        }

        return true;
    }

    [UnconditionalSuppressMessage("Trimming", "IL2075", Justification = "All of our own assemblies are kept whole.")]
    private Action Bind(Clip.Moment moment)
    {
        // The argument's type selects the overload: 3 looks for a method taking an int, null for
        // one without parameters.
        Type[] arguments = moment.Argument == null ? [] : [moment.Argument.GetType()];
        // The first component with a matching method wins; later ones aren't called.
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
                    var tell = method.CreateDelegate<Action<string>>(component);
                    return () => tell(text);
                default:
                    return method.CreateDelegate<Action>(component);
            }
        }

        throw new InvalidOperationException(
            $"No component of '{Object.Name}' has the method {moment.Method}({string.Join(", ", arguments.Select(static type => type.Name))})."
        );
    }
}
