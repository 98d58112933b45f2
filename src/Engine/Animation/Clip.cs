using System.Collections;

namespace Lexora.Engine;

/// <summary>A stretch of animation: how channels run, and the moments at which methods of the object's components are called.</summary>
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

    /// <summary>Calls a method after this many seconds of the clip.</summary>
    public void Add(float time, string method) => AddEvent(new(time, method, null));

    public void Add(float time, string method, int argument) => AddEvent(new(time, method, argument));

    public void Add(float time, string method, string argument) => AddEvent(new(time, method, argument));

    public IEnumerator GetEnumerator() => tracks.GetEnumerator();

    private void AddEvent(AnimationEvent moment)
    {
        if (moment.Time < 0 || moment.Time > Length)
        {
            throw new ArgumentException(
                $"{moment.Method} is called at {moment.Time} s, outside its clip of {Length} s."
            );
        }

        // Moments of the same time keep the order in which they were written.
        var place = events.FindIndex(other => other.Time > moment.Time);
        events.Insert(place < 0 ? events.Count : place, moment);
    }
}
