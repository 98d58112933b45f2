namespace Lexora.Engine;

/// <summary>Plays the states of an <see cref="AnimationPlan"/> on its object. Parameters keep their values while it is inactive.</summary>
public sealed partial class Animator : Component, IAnimated
{
    private readonly AnimationPlan plan;
    private State state;
    private float time;
    private float pace = 1;
    private float blend;
    private float blended;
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
        GoToStart();
        Continue();
    }

    protected override void OnCreated()
    {
        FindChannels();
        BindMoments();
    }

    protected override void OnEnabled()
    {
        changed.UnionWith(plan.Bools.Where(IsSet));
        enteredIn = Frame.Count;
        Continue();
        Show();
    }

    protected override void OnDisabled()
    {
        Object.Stage?.Animations.Remove(this);
        GoToStart();
    }

    bool IAnimated.Advance()
    {
        TakeEntries();
        var step = enteredIn == Frame.Count ? 0 : Engine.Clock.StepOf(Clock) * Speed;
        blended += step;
        time += step * pace;
        var length = state.Clip.Length;
        if (Math.Abs(time - length) < Engine.Clock.Slack)
        {
            time = length;
        }

        Show();
        if (!CallMoments())
        {
            return IsAwake;
        }

        if (time < length)
        {
            return true;
        }

        Finish();
        if (state.Clip.Loops && length > 0)
        {
            time %= length;
            nextMoment = 0;
            isOver = false;
            return true;
        }

        if (state.Next != null)
        {
            var next = plan.Find(state.Next);
            Enter(next, next.Blend);
            return true;
        }

        // The clip's last moments may have set what leads on.
        return blended < blend || changed.Count > 0;
    }

    private void GoToStart()
    {
        Leave();
        state = plan.States[0];
        time = blend = 0;
        nextMoment = 0;
        isOver = false;
        foreach (var channel in channels)
        {
            channel.Write(channel.Rest);
        }
    }

    private void Enter(State next, float blendTime, float part = 0)
    {
        if (next != state)
        {
            Leave();
        }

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
        isOver = false;
        entries++;
        next.Entered?.Invoke(this);
        Continue();
        if (IsAwake)
        {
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
}
