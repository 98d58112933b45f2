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
    private readonly List<IAnimated> running = [];

    public double? UntilNext => running.Min(static animated => animated.UntilNext);

    public void Add(IAnimated animated)
    {
        if (!running.Contains(animated))
        {
            running.Add(animated);
        }
    }

    public void Run()
    {
        foreach (var animated in running.ToArray())
        {
            if (!running.Contains(animated))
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

    public void Remove(IAnimated animated) => running.Remove(animated);

    public IEnumerable<Tween> TweensOf(object target) => running.OfType<Tween>().Where(tween => tween.Target == target);
}
