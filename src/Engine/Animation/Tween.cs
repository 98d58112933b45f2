using System.Numerics;

namespace Lexora.Engine;

/// <summary>One value on its way to another, or a call that waits for its time.</summary>
public sealed class Tween : IAnimated
{
    private readonly Action<float>? apply;
    private readonly Ease ease;
    private readonly float duration;
    private readonly Time clock;
    private readonly double start;
    private readonly TaskCompletionSource end = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Action? completed;

    private Tween(object? target, float duration, Ease ease, Time clock, Action<float>? apply, Action? completed)
    {
        Target = target;
        this.duration = duration;
        this.ease = ease;
        this.clock = clock;
        this.apply = apply;
        this.completed = completed;
        start = Clock.Now(clock);
        Stage.Current!.Animations.Add(this);
    }

    /// <summary>What the tween belongs to: <see cref="Kill(object)"/> ends all of a target, and so does its destruction.</summary>
    public object? Target { get; }

    /// <summary>Whether the tween has neither arrived nor been killed.</summary>
    public bool IsRunning => !end.Task.IsCompleted;

    /// <summary>The arrival. The wait for it is cancelled when the tween is killed or its target destroyed.</summary>
    public Task Finished => Waits.WithCancellation(end, (Target as Component)?.Destruction ?? default);

    /// <summary>Runs a value from 0 to 1, eased.</summary>
    public static Tween Run(
        object? target,
        float duration,
        Action<float> apply,
        Ease? ease = null,
        Action? completed = null,
        Time clock = Time.Scaled
    ) => new(target, duration, ease ?? Ease.Out, clock, apply, completed);

    /// <summary>Moves a box to a position in its parent.</summary>
    public static Tween Move(
        Box box,
        Vector2 to,
        float duration,
        Ease? ease = null,
        Action? completed = null,
        object? target = null,
        Time clock = Time.Scaled
    )
    {
        var from = box.Position;
        return Run(target ?? box, duration, t => box.Position = Vector2.Lerp(from, to, t), ease, completed, clock);
    }

    public static Tween Fade(
        Group group,
        float to,
        float duration,
        Ease? ease = null,
        Action? completed = null,
        object? target = null,
        Time clock = Time.Scaled
    )
    {
        var from = group.Alpha;
        return Run(target ?? group, duration, t => group.Alpha = from + (to - from) * t, ease, completed, clock);
    }

    /// <summary>Calls once the time has passed, never at once.</summary>
    public static Tween Delay(float seconds, Action call, object? target = null, Time clock = Time.Unscaled) =>
        new(target, seconds, Ease.Linear, clock, null, call);

    /// <summary>Ends every tween and delayed call of a target where it stands, without completing it.</summary>
    public static void Kill(object target)
    {
        foreach (var tween in Stage.Current?.Animations.TweensOf(target).ToArray() ?? [])
        {
            tween.Kill();
        }
    }

    public void Kill()
    {
        if (end.TrySetCanceled())
        {
            Stage.Current?.Animations.Remove(this);
        }
    }

    double? IAnimated.UntilNext
    {
        get
        {
            var pace = Clock.ScaleOf(clock);
            if (pace == 0)
            {
                return null;
            }

            return apply != null ? 0 : Math.Max(0, start + duration - Clock.Now(clock)) / pace;
        }
    }

    bool IAnimated.Advance()
    {
        if (Target is Component { IsDestroyed: true } or SceneObject { IsDestroyed: true })
        {
            Kill();
            return false;
        }

        var passed = Clock.Now(clock) - start;
        if (passed <= 0)
        {
            return true;
        }

        var isOver = passed >= duration - Clock.Tolerance;
        apply?.Invoke(ease[isOver ? 1 : (float)(passed / duration)]);
        if (isOver && end.TrySetResult())
        {
            completed?.Invoke();
        }

        return IsRunning;
    }
}
