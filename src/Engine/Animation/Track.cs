using System.Numerics;

namespace Lexora.Engine;

/// <summary>The course of one channel through a clip.</summary>
public sealed class Track
{
    private readonly Key[] keys;

    private Track(Channel channel, params Key[] keys) => (Channel, this.keys) = (channel, keys);

    internal readonly record struct Key(float Time, Vector4 Value, Ease Ease);

    public Channel Channel { get; }

    /// <summary>The animated object: a path below the animator's own, which is meant when it is empty.</summary>
    public string Target { get; private init; } = "";

    /// <summary>From one value to another, over the whole clip or a part of it.</summary>
    public static Track Scale(float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Scale, Keys(new(from, from, 0, 0), new(to, to, 0, 0), ease, start, end));

    public static Track Fade(float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Fade, Keys(new(from, 0, 0, 0), new(to, 0, 0, 0), ease, start, end));

    public static Track Rotate(float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Rotation, Keys(new(from, 0, 0, 0), new(to, 0, 0, 0), ease, start, end));

    /// <summary>A shift from the place of rest, y up.</summary>
    public static Track Move(Vector2 from, Vector2 to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Offset, Keys(new(from, 0, 0), new(to, 0, 0), ease, start, end));

    public static Track Of(Channel channel, float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(channel, Keys(new(from, from, 0, 0), new(to, to, 0, 0), ease, start, end));

    /// <summary>Through several values, each at its part of the clip. It sets off at once and arrives softly.</summary>
    public static Track Keyframes(Channel channel, params (float At, float Value)[] points) =>
        new(
            channel,
            [
                .. points.Select(
                    static (point, place) =>
                        new Key(point.At, new(point.Value, point.Value, 0, 0), place == 1 ? Ease.Out : Ease.InOut)
                ),
            ]
        );

    /// <summary>The same for an object below the animator's own.</summary>
    public Track On(string path) => new(Channel, keys) { Target = path };

    /// <summary>The value at a part of the clip, 0 to 1.</summary>
    internal Vector4 At(float part)
    {
        for (var i = 1; i < keys.Length; i++)
        {
            if (part < keys[i].Time)
            {
                var (from, to) = (keys[i - 1], keys[i]);
                var t = Math.Max(0, (part - from.Time) / (to.Time - from.Time));
                return Vector4.Lerp(from.Value, to.Value, to.Ease[t]);
            }
        }

        return keys[^1].Value;
    }

    private static Key[] Keys(Vector4 from, Vector4 to, Ease? ease, float start, float end) =>
        [new(start, from, Ease.Linear), new(end, to, ease ?? Ease.Out)];
}
