namespace Lexora.Engine;

/// <summary>Something that moves on with every frame until it is done.</summary>
internal interface IAnimated
{
    /// <summary>Moves on; false when there is nothing left to do.</summary>
    bool Advance();

    /// <summary>Seconds until it wants to move on; none while its clock stands still.</summary>
    double? UntilNext => 0;
}

/// <summary>All that moves at the moment, in the order in which it began.</summary>
internal sealed class Animations
{
    /// <summary>What has ended leaves a gap, so that nobody else has to move up at once.</summary>
    private readonly List<IAnimated?> running = [];

    private readonly Dictionary<IAnimated, int> places = [];
    private readonly Dictionary<object, HashSet<Tween>> tweens = new(ReferenceEqualityComparer.Instance);

    public double? UntilNext => places.Count == 0 ? null : running.Min(static animated => animated?.UntilNext);

    public void Add(IAnimated animated)
    {
        if (places.TryAdd(animated, running.Count))
        {
            running.Add(animated);
            if (animated is Tween { Target: { } target } tween)
            {
                (tweens.TryGetValue(target, out var others) ? others : tweens[target] = []).Add(tween);
            }
        }
    }

    /// <summary>Moves everything on. What begins meanwhile has its turn in the next frame.</summary>
    public void Run()
    {
        CloseGaps();
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            if (running[i] is not { } animated)
            {
                continue;
            }

            var goesOn = false;
            try
            {
                goesOn = animated.Advance();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, "[Animations] An animation failed and was stopped");
                (animated as Tween)?.Kill();
            }

            if (!goesOn)
            {
                Remove(animated);
            }
        }
    }

    public void Remove(IAnimated animated)
    {
        if (places.Remove(animated, out var place))
        {
            running[place] = null;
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

    private void CloseGaps()
    {
        if (places.Count == running.Count)
        {
            return;
        }

        running.RemoveAll(static animated => animated == null);
        foreach (var (place, animated) in running.Index())
        {
            places[animated!] = place;
        }
    }
}
