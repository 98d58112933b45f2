using System.Numerics;

namespace Lexora.Engine;

/// <summary>An animated value, or a delayed call.</summary>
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

    /// <summary>The tween's owner. Killing or destroying the owner stops all of its tweens.</summary>
    public object? Target { get; }

    /// <summary>Whether the tween has neither finished nor been killed.</summary>
    public bool IsRunning => !end.Task.IsCompleted;

    /// <summary>
    /// Completes when the tween has finished. Canceled if the tween is killed or its owner destroyed.
    /// </summary>
    public Task Finished => Waits.WithCancellation(end, (Target as Component)?.Destruction ?? default);

    /// <summary>Animates a value from 0 to 1.</summary>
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

    /// <summary>Calls a method after a delay, but never within the current frame.</summary>
    public static Tween Delay(float seconds, Action call, object? target = null, Time clock = Time.Unscaled) =>
        new(target, seconds, Ease.Linear, clock, null, call);

    /// <summary>
    /// Stops all tweens and delayed calls of an owner without completing them. Values stay as they are.
    /// </summary>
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
            var speed = Clock.ScaleOf(clock);
            if (speed == 0)
            {
                return null;
            }

            return apply != null ? 0 : Math.Max(0, start + duration - Clock.Now(clock)) / speed;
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
