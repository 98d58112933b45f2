/*
 * Writes the values of the current clip to the objects that its tracks name. FindChannels collects
 * every pair of target and channel that any state animates, and Show writes all of them, so values
 * that the current clip doesn't animate return to rest. Enter stores in From where a blend starts,
 * and GoToStart writes the rest values back.
 */
using System.Numerics;

namespace Lexora.Engine;

public sealed partial class Animator
{
    private AnimatedChannel[] channels = [];

    private void FindChannels()
    {
        // Channels are equal if their names are, so tracks with separately created channels of one
        // name share an entry.
        var all = stateMachine
            .States.SelectMany(static each => each.Clip.Tracks)
            .Select(static track => (track.Target, track.Channel))
            .Distinct();
        channels = [.. all.Select(each => new AnimatedChannel(Resolve(each.Target), each.Target, each.Channel))];
    }

    // Applies the clip of the current state to the animated objects. Called in every frame, and also as soon as a state
    // is entered, because this frame's animations may already have run. Otherwise the previous state would be visible
    // for one more frame.
    private void Show()
    {
        // Skipping moves a clip that doesn't loop to its end. In Advance this precedes the events,
        // so the remaining ones are raised in the same frame.
        if (stateMachine.SkipParameter != null && IsSet(stateMachine.SkipParameter))
        {
            time = state.Clip.Loops ? time : Math.Max(time, state.Clip.Length);
            blendElapsed = blend;
        }

        var length = state.Clip.Length;
        // A clip without length shows its end values at once.
        var progress = length > 0 ? Math.Min(1, time / length) : 1;
        // With a blend of 0.4 s, 0.1 s after entering gives a mix of 0.25.
        var mix = blend > 0 ? Math.Min(1, blendElapsed / blend) : 1;
        foreach (var channel in channels)
        {
            var value = channel.RestValue;
            // If several tracks match, the last one wins.
            foreach (var track in state.Clip.Tracks)
            {
                if (track.Channel == channel.Channel && track.Target == channel.Path)
                {
                    value = track.At(progress);
                }
            }

            channel.Write(mix < 1 && channel.Channel.Blends ? Vector4.Lerp(channel.From, value, mix) : value);
        }
    }

    private SceneObject Resolve(string path) =>
        Object.Find(path) ?? throw new InvalidOperationException($"'{Object.Name}' has no '{path}' to animate.");

    private sealed class AnimatedChannel(SceneObject sceneObject, string path, Channel channel)
    {
        public readonly SceneObject Object = sceneObject;
        public readonly string Path = path;
        public readonly Channel Channel = channel;
        public readonly Vector4 RestValue = channel.Read(sceneObject);
        public Vector4 From;
        private Vector4 written = channel.Read(sceneObject);

        public void Write(Vector4 value)
        {
            // Compares with the last value written here, not with the object's current one.
            if (written != value)
            {
                written = value;
                Channel.Write(Object, value);
            }
        }
    }
}
