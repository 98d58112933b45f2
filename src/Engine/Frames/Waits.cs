namespace Lexora.Engine;

/// <summary>All pending waits for a later frame, a time or a condition. Waits can be started on any thread.</summary>
internal sealed class Waits(MainThread mainThread)
{
    private readonly List<Wait> waiting = [];

    /// <summary>
    /// Whether any wait has a condition. Conditions can become true at any time, so even an idle loop checks them
    /// regularly.
    /// </summary>
    public bool HasConditions => waiting.Exists(wait => wait.Condition != null);

    public Task ForFrame(CancellationToken token) => Add(new Wait(), token);

    public Task ForTime(double seconds, Time clock, CancellationToken token) =>
        Add(new Wait { Clock = clock, Length = seconds }, token);

    public Task ForCondition(Func<bool> condition, CancellationToken token) =>
        Add(new Wait { Condition = condition }, token);

    /// <summary>Waits for a completion source, or until the token cancels the wait.</summary>
    public static async Task WithCancellation(TaskCompletionSource done, CancellationToken token)
    {
        using (token.Register(() => done.TrySetCanceled(token)))
        {
            await done.Task;
        }

        // Code that resumed earlier in the same frame may have canceled this wait.
        token.ThrowIfCancellationRequested();
    }

    /// <summary>
    /// Completes all due waits that started before the given frame, the longest overdue first.
    /// </summary>
    public void Run(long frame)
    {
        // Use an index, because a condition may start another wait while it is checked.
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

    /// <summary>
    /// Seconds until the next wait is due; 0 if it is due in the next frame. Null if there are no waits, or only waits
    /// for conditions or on a paused clock.
    /// </summary>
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

        /// <summary>Seconds of real time until the wait is due; infinite while its clock is paused.</summary>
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
