namespace Lexora.Engine;

/// <summary>Everything that waits for a later frame, a time or a condition. A wait may begin on any thread.</summary>
internal sealed class Waits(MainThread mainThread)
{
    private readonly List<Wait> waiting = [];

    /// <summary>Conditions can become true at any time, so the loop looks at them now and then even at rest.</summary>
    public bool HasConditions => waiting.Exists(wait => wait.Condition != null);

    public Task ForFrame(CancellationToken token) => Add(new Wait(), token);

    public Task ForTime(double seconds, Time clock, CancellationToken token) =>
        Add(new Wait { Clock = clock, Length = seconds }, token);

    public Task ForCondition(Func<bool> condition, CancellationToken token) =>
        Add(new Wait { Condition = condition }, token);

    /// <summary>Waits for what somebody else completes, until the token ends the wait.</summary>
    public static async Task WithCancellation(TaskCompletionSource done, CancellationToken token)
    {
        using (token.Register(() => done.TrySetCanceled(token)))
        {
            await done.Task;
        }

        // Whoever went on before in the same frame may have ended what waited here.
        token.ThrowIfCancellationRequested();
    }

    /// <summary>Ends the waits that have come due, the longest overdue first. None ends in the frame that began it.</summary>
    public void Run(long frame)
    {
        // An index loop: a condition may begin another wait while it is looked at.
        var due = new List<Wait>();
        for (var i = 0; i < waiting.Count; i++)
        {
            if (waiting[i].Since < frame && waiting[i].IsOver())
            {
                due.Add(waiting[i]);
            }
        }

        foreach (var wait in due.OrderByDescending(static wait => wait.Overdue))
        {
            if (wait.Failure != null)
            {
                wait.Done.TrySetException(wait.Failure);
            }
            else
            {
                wait.Done.TrySetResult();
            }
        }

        waiting.RemoveAll(static wait => wait.Done.Task.IsCompleted);
    }

    /// <summary>Seconds until the next wait ends; 0 when one only waits for a frame, none when nothing is timed.</summary>
    public double? UntilNext()
    {
        var next = double.PositiveInfinity;
        foreach (var wait in waiting)
        {
            if (wait.Condition == null && !wait.Done.Task.IsCompleted)
            {
                next = Math.Min(next, wait.Left);
            }
        }

        return double.IsFinite(next) ? next : null;
    }

    private Task Add(Wait wait, CancellationToken token)
    {
        if (token.IsCancellationRequested)
        {
            return Task.FromCanceled(token);
        }

        if (mainThread.IsCurrent)
        {
            Start(wait);
        }
        else
        {
            mainThread.Post(_ => Start(wait), null);
        }

        return WithCancellation(wait.Done, token);
    }

    private void Start(Wait wait)
    {
        wait.Since = Frame.Count;
        wait.Due = Clock.Now(wait.Clock) + wait.Length;
        waiting.Add(wait);
    }

    private sealed class Wait
    {
        public readonly TaskCompletionSource Done = new(TaskCreationOptions.RunContinuationsAsynchronously);
        public long Since;
        public Time Clock;
        public double? Length;
        public double? Due;
        public Func<bool>? Condition;
        public Exception? Failure;

        public double Overdue => Due == null ? 0 : Engine.Clock.Now(Clock) - Due.Value;

        /// <summary>Seconds of real time until it is due; without end while its clock stands still.</summary>
        public double Left => IsDue ? 0 : -Overdue / Engine.Clock.ScaleOf(Clock);

        private bool IsDue => Overdue >= -Engine.Clock.Tolerance;

        public bool IsOver()
        {
            if (Condition == null)
            {
                return IsDue;
            }

            try
            {
                return Condition();
            }
            catch (Exception exception)
            {
                Failure = exception;
                return true;
            }
        }
    }
}
