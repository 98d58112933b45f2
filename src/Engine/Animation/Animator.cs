namespace Lexora.Engine;

/// <summary>
/// Plays the states of an <see cref="AnimationStateMachine"/> on its object. Parameters keep their values while the
/// animator is inactive.
/// </summary>
public sealed partial class Animator : Component, IAnimated
{
    private readonly AnimationStateMachine stateMachine;
    private State state;
    private float time;
    private float clipSpeed = 1;
    private float blend;
    private float blendElapsed;
    private long enteredFrame = -1;
    private int entries;

    public Animator(AnimationStateMachine stateMachine)
    {
        this.stateMachine = stateMachine;
        stateMachine.Validate();
        state = stateMachine.States[0];
    }

    public string CurrentState => state.Name;

    public float Speed { get; set; } = 1;

    public Time Clock { get; init; } = Time.Scaled;

    double? IAnimated.UntilNext => Engine.Clock.ScaleOf(Clock) == 0 ? null : 0;

    /// <summary>
    /// Enters a state immediately, starting at a fraction of its clip. Pending transitions are dropped.
    /// </summary>
    public void Play(string name, float fraction = 0)
    {
        changed.Clear();
        Enter(stateMachine.Find(name), 0, fraction);
    }

    /// <summary>Blends into a state over a fraction of its clip's length. Pending transitions are dropped.</summary>
    public void CrossFade(string name, float fraction)
    {
        changed.Clear();
        var next = stateMachine.Find(name);
        Enter(next, fraction * next.Clip.Length);
    }

    /// <summary>Resets all parameters and animated values, and returns to the first state.</summary>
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
        changed.UnionWith(stateMachine.Bools.Where(IsSet));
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
            var next = stateMachine.Find(state.Next);
            Enter(next, next.Blend);
            return true;
        }

        // Keep running while states blend, or if the clip's last events have triggered a transition.
        return blendElapsed < blend || changed.Count > 0;
    }

    private void GoToStart()
    {
        ExitState();
        state = stateMachine.States[0];
        time = blend = 0;
        nextEvent = 0;
        isOver = false;
        foreach (var channel in channels)
        {
            channel.Write(channel.RestValue);
        }
    }

    private void Enter(State next, float blendTime, float fraction = 0)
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
        time = fraction * next.Clip.Length;
        nextEvent = next.Clip.Events.TakeWhile(animationEvent => animationEvent.Time < time).Count();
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
