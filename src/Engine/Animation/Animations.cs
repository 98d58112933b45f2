namespace Lexora.Engine;

/// <summary>An animation that advances with every frame until it ends.</summary>
internal interface IAnimated
{
    /// <summary>Advances by one frame. Returns false when the animation has ended.</summary>
    bool Advance();

    /// <summary>
    /// Seconds until the next frame in which the animation must advance; null while its clock is paused.
    /// </summary>
    double? UntilNext => 0;
}

/// <summary>All running animations, in the order in which they started.</summary>
internal sealed class Animations
{
    /// <summary>
    /// Ended animations are set to null and removed at the start of the next frame, so that indexes stay valid.
    /// </summary>
    private readonly List<IAnimated?> running = [];

    private readonly Dictionary<IAnimated, int> indexes = [];
    private readonly Dictionary<object, HashSet<Tween>> tweens = new(ReferenceEqualityComparer.Instance);

    public double? UntilNext => indexes.Count == 0 ? null : running.Min(static animated => animated?.UntilNext);

    public void Add(IAnimated animated)
    {
        if (indexes.TryAdd(animated, running.Count))
        {
            running.Add(animated);
            if (animated is Tween { Target: { } target } tween)
            {
                (tweens.TryGetValue(target, out var others) ? others : tweens[target] = []).Add(tween);
            }
        }
    }

    /// <summary>
    /// Advances all animations. An animation that is started by another one doesn't advance before the next frame.
    /// </summary>
    public void Run()
    {
        RemoveEnded();
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            if (running[i] is not { } animated)
            {
                continue;
            }

            var isRunning = false;
            try
            {
                isRunning = animated.Advance();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, "[Animations] An animation failed and was stopped");
                (animated as Tween)?.Kill();
            }

            if (!isRunning)
            {
                Remove(animated);
            }
        }
    }

    public void Remove(IAnimated animated)
    {
        if (indexes.Remove(animated, out var index))
        {
            running[index] = null;
            if (
                animated is Tween { Target: { } target } tween
                && tweens[target].Remove(tween)
                && tweens[target].Count == 0
            )
            {
                tweens.Remove(target);
            }
        }
    }

    public IEnumerable<Tween> TweensOf(object target) => tweens.GetValueOrDefault(target, []);

    private void RemoveEnded()
    {
        if (indexes.Count == running.Count)
        {
            return;
        }

        running.RemoveAll(static animated => animated == null);
        foreach (var (index, animated) in running.Index())
        {
            indexes[animated!] = index;
        }
    }
}
