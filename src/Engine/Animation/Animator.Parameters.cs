/*
 * Stores the animator's parameters and follows the transitions that they allow. Bools, numbers and
 * triggers share one dictionary of ints, in which a missing key reads as 0. Set records a change
 * and keeps the animator running; Advance then calls ApplyTransitions before it moves time. Only
 * changed parameters and triggers can start a transition, so a condition that merely stays true
 * doesn't enter its state again.
 */
namespace Lexora.Engine;

public sealed partial class Animator
{
    private readonly Dictionary<string, int> parameters = [];
    private readonly HashSet<string> changed = [];

    public void Set(string parameter, bool value) => Set(parameter, value ? 1 : 0);

    public void Set(string parameter, int value)
    {
        parameters[RequireParameter(parameter)] = value;
        // Counts as a change even if the value is the same as before.
        changed.Add(parameter);
        Continue();
    }

    public void Trigger(string trigger) => Set(trigger, 1);

    public void Reset(string trigger)
    {
        parameters.Remove(RequireParameter(trigger));
        changed.Remove(trigger);
    }

    /// <summary>Resets all triggers that haven't caused a transition yet.</summary>
    public void ResetTriggers()
    {
        foreach (var trigger in stateMachine.Triggers)
        {
            Reset(trigger);
        }
    }

    public bool HasParameter(string parameter) => stateMachine.HasParameter(parameter);

    public bool IsSet(string parameter) => parameters.GetValueOrDefault(RequireParameter(parameter)) != 0;

    /// <summary>
    /// Follows the transitions whose parameters have changed. If several states are possible, enters the first one in
    /// the list. A trigger stays set until it causes a transition.
    /// </summary>
    private void ApplyTransitions()
    {
        // The Entered callback of a state can set parameters again, so the number of steps is
        // limited; otherwise two states could keep entering each other within one frame.
        for (
            var step = 0;
            step < stateMachine.States.Count && (changed.Count > 0 || stateMachine.Triggers.Any(IsSet));
            step++
        )
        {
            if (stateMachine.States.FirstOrDefault(TryConsumeConditions) is not { } next)
            {
                break;
            }

            Enter(next, next.Blend);
        }

        // Drops changes that no state wanted. Unused triggers keep their value in parameters and
        // are tried again in the next call.
        changed.Clear();
    }

    /// <summary>
    /// Uses up the matching conditions, so call it only when the state is entered if it returns
    /// true.
    /// </summary>
    private bool TryConsumeConditions(State next)
    {
        // The current state can be entered again only if one of its sets contains a trigger.
        if (next == state && next.When.All(static entry => entry.All(static condition => !condition.IsTrigger)))
        {
            return false;
        }

        if (next.From.Count > 0 && !next.From.Contains(state.Name))
        {
            return false;
        }

        // For a set that needs A and B, setting A alone does nothing; setting B later matches,
        // because B has changed and A still has its value.
        foreach (var entry in next.When)
        {
            if (
                entry.Any(condition => condition.IsTrigger || changed.Contains(condition.Parameter))
                && entry.All(condition => parameters.GetValueOrDefault(condition.Parameter) == condition.Value)
            )
            {
                foreach (var condition in entry)
                {
                    changed.Remove(condition.Parameter);
                    if (condition.IsTrigger)
                    {
                        parameters.Remove(condition.Parameter);
                    }
                }

                return true;
            }
        }

        return false;
    }

    private string RequireParameter(string parameter) =>
        HasParameter(parameter)
            ? parameter
            : throw new ArgumentException($"The animator has no parameter '{parameter}'.");
}
