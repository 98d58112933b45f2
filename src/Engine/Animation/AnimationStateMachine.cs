namespace Lexora.Engine;

/// <summary>All that animators of one kind can do: parameters and states. The first state is where they begin.</summary>
public sealed class AnimationStateMachine
{
    public IReadOnlyList<string> Bools { get; init; } = [];

    public IReadOnlyList<string> Ints { get; init; } = [];

    public IReadOnlyList<string> Triggers { get; init; } = [];

    /// <summary>A bool that takes every state to its end at once, for as long as it is set. All moments are still called.</summary>
    public string? Skip { get; init; }

    public required IReadOnlyList<State> States { get; init; }

    internal State Find(string state) =>
        States.FirstOrDefault(known => known.Name == state)
        ?? throw new ArgumentException($"There is no state '{state}'.");

    internal bool HasParameter(string parameter) =>
        Bools.Contains(parameter) || Ints.Contains(parameter) || Triggers.Contains(parameter);

    /// <summary>Names what the plan refers to and doesn't have.</summary>
    internal void Validate()
    {
        if (Skip != null && !Bools.Contains(Skip))
        {
            throw new ArgumentException($"The plan skips by '{Skip}', which is no bool of it.");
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
                        $"State '{state.Name}' asks for '{condition.Parameter}', which the plan doesn't have as such."
                    );
                }
            }
        }
    }
}
