using System.Numerics;
using System.Reflection;

namespace Lexora.Engine;

/// <summary>Plays the states of an <see cref="AnimationPlan"/> on its object. Parameters keep their values while it is inactive.</summary>
public sealed class Animator : Component, IAnimated
{
    private readonly AnimationPlan plan;
    private readonly Dictionary<string, int> parameters = [];
    private readonly HashSet<string> changed = [];
    private readonly Dictionary<Clip.Moment, Action> calls = [];
    private Animated[] channels = [];
    private State state;
    private float time;
    private float pace = 1;
    private float blend;
    private float blended;
    private int nextMoment;
    private long enteredIn = -1;
    private int entries;

    public Animator(AnimationPlan plan)
    {
        this.plan = plan;
        plan.Check();
        state = plan.States[0];
    }

    public string CurrentState => state.Name;

    public float Speed { get; set; } = 1;

    public Time Clock { get; init; } = Time.Scaled;

    double? IAnimated.UntilNext => Engine.Clock.PaceOf(Clock) == 0 ? null : 0;

    public void Set(string parameter, bool value) => Set(parameter, value ? 1 : 0);

    public void Set(string parameter, int value)
    {
        parameters[Known(parameter)] = value;
        changed.Add(parameter);
        Continue();
    }

    public void Trigger(string trigger) => Set(trigger, 1);

    public void Reset(string trigger)
    {
        parameters.Remove(Known(trigger));
        changed.Remove(trigger);
    }

    public bool IsSet(string parameter) => parameters.GetValueOrDefault(Known(parameter)) != 0;

    /// <summary>Plays a state at once, from a part of its length on. Where earlier parameters would lead counts no more.</summary>
    public void Play(string name, float part = 0)
    {
        changed.Clear();
        Enter(plan.Find(name), 0, part);
    }

    /// <summary>Passes into a state over a part of its length. Where earlier parameters would lead counts no more.</summary>
    public void CrossFade(string name, float part)
    {
        changed.Clear();
        var next = plan.Find(name);
        Enter(next, part * next.Clip.Length);
    }

    /// <summary>Back to the first state, with no parameter set and everything in its place of rest.</summary>
    public void Rebind()
    {
        parameters.Clear();
        changed.Clear();
        state = plan.States[0];
        time = blend = 0;
        nextMoment = 0;
        Rest();
        Continue();
    }

    protected override void OnCreated()
    {
        var all = plan.States.SelectMany(static each => each.Clip.Tracks).Select(static track => (track.Target, track.Channel)).Distinct();
        channels = [.. all.Select(each => new Animated(Resolve(each.Target), each.Target, each.Channel))];
        foreach (var moment in plan.States.SelectMany(static each => each.Clip.Moments).Distinct())
        {
            calls[moment] = Bind(moment);
        }
    }

    protected override void OnEnabled()
    {
        changed.UnionWith(plan.Bools.Where(IsSet));
        enteredIn = Frame.Count;
        Continue();
    }

    protected override void OnDisabled()
    {
        Object.Stage?.Animations.Remove(this);
        state = plan.States[0];
        time = blend = 0;
        nextMoment = 0;
        Rest();
    }

    bool IAnimated.Advance()
    {
        TakeEntries();
        var step = enteredIn == Frame.Count ? 0 : (Clock == Time.Scaled ? Engine.Clock.Delta : Engine.Clock.UnscaledDelta) * Speed;
        blended += step;
        time += step * pace;
        Show();
        if (!CallMoments())
        {
            return IsAwake;
        }

        var length = state.Clip.Length;
        if (time < length)
        {
            return true;
        }

        if (state.Clip.Loops && length > 0)
        {
            time %= length;
            nextMoment = 0;
            return true;
        }

        if (state.Next != null)
        {
            Enter(plan.Find(state.Next), plan.Find(state.Next).Blend);
            return true;
        }

        return blended < blend;
    }

    private void Enter(State next, float blendTime, float part = 0)
    {
        state.Left?.Invoke(this);
        foreach (var channel in channels)
        {
            channel.From = channel.Channel.Read(channel.Object);
        }

        state = next;
        time = part * next.Clip.Length;
        nextMoment = next.Clip.Moments.TakeWhile(moment => moment.Time < time).Count();
        pace = next.Speed?.Invoke() ?? 1;
        blend = blendTime;
        blended = 0;
        enteredIn = Frame.Count;
        entries++;
        next.Entered?.Invoke(this);
        Continue();
        if (IsAwake)
        {
            // This frame's animations may be through already, and the former look with new contents must not flash up.
            Show();
        }
    }

    private void Continue()
    {
        if (IsAwake)
        {
            Object.Stage!.Animations.Add(this);
        }
    }

    /// <summary>
    /// Follows the entries whose parameters have changed, the first state in the plan's order first. A trigger that
    /// leads nowhere now waits for a state in which it does.
    /// </summary>
    private void TakeEntries()
    {
        for (var step = 0; step < plan.States.Count && (changed.Count > 0 || plan.Triggers.Any(IsSet)); step++)
        {
            if (plan.States.FirstOrDefault(IsEntered) is not { } next)
            {
                break;
            }

            Enter(next, next.Blend);
        }

        changed.Clear();
    }

    private bool IsEntered(State next)
    {
        if (next == state && next.When.All(static entry => entry.All(static condition => !condition.IsTrigger)))
        {
            return false;
        }

        if (next.From.Count > 0 && !next.From.Contains(state.Name))
        {
            return false;
        }

        foreach (var entry in next.When)
        {
            if (entry.Any(condition => condition.IsTrigger || changed.Contains(condition.Parameter))
                && entry.All(condition => parameters.GetValueOrDefault(condition.Parameter) == condition.Value))
            {
                foreach (var condition in entry)
                {
                    changed.Remove(condition.Parameter);
                    if (condition.IsTrigger)
                    {
                        parameters.Remove(condition.Parameter);
                    }
                }

                return true;
            }
        }

        return false;
    }

    private void Show()
    {
        if (plan.Skip != null && IsSet(plan.Skip))
        {
            (time, blended) = (state.Clip.Loops ? time : Math.Max(time, state.Clip.Length), blend);
        }

        var length = state.Clip.Length;
        var part = length > 0 ? Math.Min(1, time / length) : 1;
        var mix = blend > 0 ? Math.Min(1, blended / blend) : 1;
        foreach (var channel in channels)
        {
            var value = channel.Rest;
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

    private void Rest()
    {
        foreach (var channel in channels)
        {
            channel.Write(channel.Rest);
        }
    }

    /// <summary>Calls what has come due; false when a call led the animator elsewhere.</summary>
    private bool CallMoments()
    {
        var (moments, entry) = (state.Clip.Moments, entries);
        while (nextMoment < moments.Count && moments[nextMoment].Time <= time)
        {
            var moment = moments[nextMoment++];
            try
            {
                calls[moment]();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Animator] {moment.Method} failed on '{Object.Name}'");
            }

            if (entries != entry || !IsAwake)
            {
                return false;
            }
        }

        return true;
    }

    private SceneObject Resolve(string path) =>
        path.Length == 0 ? Object : Object.Find(path) ?? throw new InvalidOperationException($"'{Object.Name}' has no '{path}' to animate.");

    private string Known(string parameter) =>
        plan.Knows(parameter) ? parameter : throw new ArgumentException($"The animator has no parameter '{parameter}'.");

    private Action Bind(Clip.Moment moment)
    {
        Type[] arguments = moment.Argument == null ? [] : [moment.Argument.GetType()];
        foreach (var component in Object.Components)
        {
            if (component.GetType().GetMethod(moment.Method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, arguments) is not { } method)
            {
                continue;
            }

            switch (moment.Argument)
            {
                case int number:
                    var take = method.CreateDelegate<Action<int>>(component);
                    return () => take(number);
                case string text:
                    var tell = method.CreateDelegate<Action<string>>(component);
                    return () => tell(text);
                default:
                    return method.CreateDelegate<Action>(component);
            }
        }

        throw new InvalidOperationException($"No component of '{Object.Name}' has the method {moment.Method}({string.Join(", ", arguments.Select(static type => type.Name))}).");
    }

    private sealed class Animated(SceneObject sceneObject, string path, Channel channel)
    {
        public readonly SceneObject Object = sceneObject;
        public readonly string Path = path;
        public readonly Channel Channel = channel;
        public readonly Vector4 Rest = channel.Read(sceneObject);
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
