using System.Collections;

namespace Lexora.Engine;

/// <summary>
/// An animation clip: tracks of changing values, and events that call methods of the object's components.
/// </summary>
public sealed class Clip(float length) : IEnumerable
{
    private readonly List<Track> tracks = [];
    private readonly List<AnimationEvent> events = [];

    internal readonly record struct AnimationEvent(float Time, string Method, object? Argument);

    public float Length { get; } = length;

    public bool Loops { get; init; }

    internal IReadOnlyList<Track> Tracks => tracks;

    internal IReadOnlyList<AnimationEvent> Events => events;

    public void Add(Track track) => tracks.Add(track);

    /// <summary>Calls a method at the given time, in seconds from the start of the clip.</summary>
    public void Add(float time, string method) => AddEvent(new(time, method, null));

    public void Add(float time, string method, int argument) => AddEvent(new(time, method, argument));

    public void Add(float time, string method, string argument) => AddEvent(new(time, method, argument));

    public IEnumerator GetEnumerator() => tracks.GetEnumerator();

    private void AddEvent(AnimationEvent animationEvent)
    {
        if (animationEvent.Time < 0 || animationEvent.Time > Length)
        {
            throw new ArgumentException(
                $"{animationEvent.Method} is called at {animationEvent.Time} s, outside its clip of {Length} s."
            );
        }

        // Insert the event after all others at the same time, so that they are raised in the order in which they were
        // added.
        var index = events.FindIndex(other => other.Time > animationEvent.Time);
        events.Insert(index < 0 ? events.Count : index, animationEvent);
    }
}
