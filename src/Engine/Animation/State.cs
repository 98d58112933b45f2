namespace Lexora.Engine;

/// <summary>
/// A state of an animation state machine: its clip, the conditions to enter it, and the state that follows.
/// </summary>
public sealed class State(string name)
{
    public string Name { get; } = name;

    public Clip Clip { get; init; } = new(0);

    /// <summary>
    /// Sets of conditions that allow entering this state. The state is entered when all conditions of one set are true
    /// and one of them is a trigger or has just changed.
    /// </summary>
    public Entries When { get; } = new();

    /// <summary>States from which this one can be entered; any state if empty.</summary>
    public IReadOnlyList<string> From { get; init; } = [];

    /// <summary>Name of the state that follows when the clip has ended.</summary>
    public string? Next { get; init; }

    /// <summary>Seconds over which the previous state blends into this one.</summary>
    public float Blend { get; init; }

    /// <summary>Playback speed of the clip, evaluated each time the state is entered.</summary>
    public Func<float>? Speed { get; init; }

    public Action<Animator>? Entered { get; init; }
}

/// <summary>
/// The sets of conditions in <see cref="State.When"/>. A set allows entering the state if all of its conditions are
/// true.
/// </summary>
public sealed class Entries : List<Condition[]>
{
    public void Add(Condition first, params Condition[] others) => base.Add([first, .. others]);
}

/// <summary>A condition on one parameter of an animator.</summary>
public readonly record struct Condition(string Parameter, int Value, bool IsTrigger = false)
{
    public static Condition If(string parameter) => new(parameter, 1);

    public static Condition IfNot(string parameter) => new(parameter, 0);

    public static Condition Is<T>(string parameter, T value)
        where T : struct, IConvertible => new(parameter, value.ToInt32(null));

    /// <summary>
    /// Creates a condition that is true while the trigger is set. Entering the state resets the trigger.
    /// </summary>
    public static Condition On(string trigger) => new(trigger, 1, IsTrigger: true);
}
