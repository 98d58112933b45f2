namespace Lexora.Engine;

/// <summary>A named state of an animator: what it plays, how it is entered and what follows.</summary>
public sealed class State(string name)
{
    public string Name { get; } = name;

    public Clip Clip { get; init; } = new(0);

    /// <summary>Enters the state, from any other, once all conditions of one entry hold and one of them has just changed.</summary>
    public Entries When { get; } = new();

    /// <summary>The states from which <see cref="When"/> counts; all of them when empty.</summary>
    public IReadOnlyList<string> From { get; init; } = [];

    /// <summary>The state that follows when the clip has ended.</summary>
    public string? Next { get; init; }

    /// <summary>Seconds in which the former look passes into this one.</summary>
    public float Blend { get; init; }

    /// <summary>The pace of the clip, asked for at each entry.</summary>
    public Func<float>? Speed { get; init; }

    public Action<Animator>? Entered { get; init; }
}

/// <summary>The ways into a state: each is a set of conditions that must hold together.</summary>
public sealed class Entries : List<Condition[]>
{
    public void Add(Condition first, params Condition[] others) => base.Add([first, .. others]);
}

/// <summary>A demand on one parameter of an animator.</summary>
public readonly record struct Condition(string Parameter, int Value, bool IsTrigger = false)
{
    public static Condition If(string parameter) => new(parameter, 1);

    public static Condition IfNot(string parameter) => new(parameter, 0);

    public static Condition Is<T>(string parameter, T value)
        where T : struct, IConvertible => new(parameter, value.ToInt32(null));

    /// <summary>A trigger that was pulled; entering the state uses it up.</summary>
    public static Condition On(string trigger) => new(trigger, 1, IsTrigger: true);
}
