using System.Numerics;

namespace Lexora.Engine;

/// <summary>The values of one channel over the length of a clip.</summary>
public sealed class Track
{
    private readonly Key[] keys;

    private Track(Channel channel, params Key[] keys) => (Channel, this.keys) = (channel, keys);

    internal readonly record struct Key(float Time, Vector4 Value, Ease Ease);

    public Channel Channel { get; }

    /// <summary>
    /// Path of the animated object below the animator's object. Empty for the animator's object itself.
    /// </summary>
    public string Target { get; private init; } = "";

    /// <summary>Scales from one value to another. Start and end are fractions of the clip's length.</summary>
    public static Track Scale(float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Scale, Keys(new(from, from, 0, 0), new(to, to, 0, 0), ease, start, end));

    public static Track Fade(float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Fade, Keys(new(from, 0, 0, 0), new(to, 0, 0, 0), ease, start, end));

    public static Track Rotate(float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Rotation, Keys(new(from, 0, 0, 0), new(to, 0, 0, 0), ease, start, end));

    /// <summary>Moves from one offset to another, relative to the resting position. Y points up.</summary>
    public static Track Move(Vector2 from, Vector2 to, Ease? ease = null, float start = 0, float end = 1) =>
        new(Channel.Offset, Keys(new(from, 0, 0), new(to, 0, 0), ease, start, end));

    public static Track Of(Channel channel, float from, float to, Ease? ease = null, float start = 0, float end = 1) =>
        new(channel, Keys(new(from, from, 0, 0), new(to, to, 0, 0), ease, start, end));

    /// <summary>
    /// Animates through several values, each at a fraction of the clip's length. Eases out to the second value, and
    /// eases in and out between all later ones.
    /// </summary>
    public static Track Keyframes(Channel channel, params (float At, float Value)[] points) =>
        new(
            channel,
            [
                .. points.Select(
                    static (point, index) =>
                        new Key(point.At, new(point.Value, point.Value, 0, 0), index == 1 ? Ease.Out : Ease.InOut)
                ),
            ]
        );

    /// <summary>Returns the same track for an object below the animator's object.</summary>
    public Track On(string path) => new(Channel, keys) { Target = path };

    /// <summary>The value at a fraction of the clip, 0 to 1.</summary>
    internal Vector4 At(float fraction)
    {
        for (var i = 1; i < keys.Length; i++)
        {
            if (fraction < keys[i].Time)
            {
                var from = keys[i - 1];
                var to = keys[i];
                var t = Math.Max(0, (fraction - from.Time) / (to.Time - from.Time));
                return Vector4.Lerp(from.Value, to.Value, to.Ease[t]);
            }
        }

        return keys[^1].Value;
    }

    private static Key[] Keys(Vector4 from, Vector4 to, Ease? ease, float start, float end) =>
        [new(start, from, Ease.Linear), new(end, to, ease ?? Ease.Out)];
}
