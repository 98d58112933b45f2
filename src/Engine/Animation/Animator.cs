namespace Lexora.Engine;

/// <summary>Plays the states of an <see cref="AnimationStateMachine"/> on its object. Parameters keep their values while it is inactive.</summary>
public sealed partial class Animator : Component, IAnimated
{
    private readonly AnimationStateMachine plan;
    private State state;
    private float time;
    private float clipSpeed = 1;
    private float blend;
    private float blendElapsed;
    private long enteredFrame = -1;
    private int entries;

    public Animator(AnimationStateMachine plan)
    {
        this.plan = plan;
        plan.Validate();
        state = plan.States[0];
    }

    public string CurrentState => state.Name;

    public float Speed { get; set; } = 1;

    public Time Clock { get; init; } = Time.Scaled;

    double? IAnimated.UntilNext => Engine.Clock.ScaleOf(Clock) == 0 ? null : 0;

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
        BindEvents();
    }

    protected override void OnEnabled()
    {
        changed.UnionWith(plan.Bools.Where(IsSet));
        enteredFrame = Frame.Count;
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
        ApplyTransitions();
        var step = enteredFrame == Frame.Count ? 0 : Engine.Clock.DeltaOf(Clock) * Speed;
        blendElapsed += step;
        time += step * clipSpeed;
        var length = state.Clip.Length;
        if (Math.Abs(time - length) < Engine.Clock.Tolerance)
        {
            time = length;
        }

        Show();
        if (!InvokeDueEvents())
        {
            return IsActiveAndEnabled;
        }

        if (time < length)
        {
            return true;
        }

        Finish();
        if (state.Clip.Loops && length > 0)
        {
            time %= length;
            nextEvent = 0;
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
        return blendElapsed < blend || changed.Count > 0;
    }

    private void GoToStart()
    {
        ExitState();
        state = plan.States[0];
        time = blend = 0;
        nextEvent = 0;
        isOver = false;
        foreach (var channel in channels)
        {
            channel.Write(channel.RestValue);
        }
    }

    private void Enter(State next, float blendTime, float part = 0)
    {
        if (next != state)
        {
            ExitState();
        }

        foreach (var channel in channels)
        {
            channel.From = channel.Channel.Read(channel.Object);
        }

        state = next;
        time = part * next.Clip.Length;
        nextEvent = next.Clip.Events.TakeWhile(moment => moment.Time < time).Count();
        clipSpeed = next.Speed?.Invoke() ?? 1;
        blend = blendTime;
        blendElapsed = 0;
        enteredFrame = Frame.Count;
        isOver = false;
        entries++;
        next.Entered?.Invoke(this);
        Continue();
        if (IsActiveAndEnabled)
        {
            Show();
        }
    }

    private void Continue()
    {
        if (IsActiveAndEnabled)
        {
            Object.Stage!.Animations.Add(this);
        }
    }
}
