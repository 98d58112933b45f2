namespace Lexora.Engine;

/// <summary>The parameters and states of an animator. The first state is the initial one.</summary>
public sealed class AnimationStateMachine
{
    public IReadOnlyList<string> Bools { get; init; } = [];

    public IReadOnlyList<string> Ints { get; init; } = [];

    public IReadOnlyList<string> Triggers { get; init; } = [];

    /// <summary>
    /// Name of a bool parameter that skips animations: while it is true, every state jumps to the end of its clip,
    /// unless the clip loops. Animation events are still raised.
    /// </summary>
    public string? SkipParameter { get; init; }

    public required IReadOnlyList<State> States { get; init; }

    internal State Find(string state) =>
        States.FirstOrDefault(known => known.Name == state)
        ?? throw new ArgumentException($"There is no state '{state}'.");

    internal bool HasParameter(string parameter) =>
        Bools.Contains(parameter) || Ints.Contains(parameter) || Triggers.Contains(parameter);

    /// <summary>Throws if a state refers to a name that doesn't exist.</summary>
    internal void Validate()
    {
        if (SkipParameter != null && !Bools.Contains(SkipParameter))
        {
            throw new ArgumentException($"The skip parameter '{SkipParameter}' is not one of the bool parameters.");
        }

        foreach (var state in States)
        {
            foreach (var name in state.From.Append(state.Next).OfType<string>())
            {
                Find(name);
            }

            foreach (var condition in state.When.SelectMany(static entry => entry))
            {
                if (!HasParameter(condition.Parameter) || condition.IsTrigger != Triggers.Contains(condition.Parameter))
                {
                    throw new ArgumentException(
                        $"State '{state.Name}' has a condition on '{condition.Parameter}', which is not a parameter of that type."
                    );
                }
            }
        }
    }
}
