using System.Numerics;

namespace Lexora.Engine;

public sealed partial class Animator
{
    private AnimatedChannel[] channels = [];

    private void FindChannels()
    {
        var all = plan
            .States.SelectMany(static each => each.Clip.Tracks)
            .Select(static track => (track.Target, track.Channel))
            .Distinct();
        channels = [.. all.Select(each => new AnimatedChannel(Resolve(each.Target), each.Target, each.Channel))];
    }

    /// <remarks>Also at once where a state begins: this frame's animations may be through, and the former look must not flash up.</remarks>
    private void Show()
    {
        if (plan.Skip != null && IsSet(plan.Skip))
        {
            (time, blendElapsed) = (state.Clip.Loops ? time : Math.Max(time, state.Clip.Length), blend);
        }

        var length = state.Clip.Length;
        var part = length > 0 ? Math.Min(1, time / length) : 1;
        var mix = blend > 0 ? Math.Min(1, blendElapsed / blend) : 1;
        foreach (var channel in channels)
        {
            var value = channel.RestValue;
            foreach (var track in state.Clip.Tracks)
            {
                if (track.Channel == channel.Channel && track.Target == channel.Path)
                {
                    value = track.At(part);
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
            if (written != value)
            {
                written = value;
                Channel.Write(Object, value);
            }
        }
    }
}
