namespace Lexora.LocalBackend;

/// <summary>
/// The thread of the platform library. Runs actions one after another, each when its delay has passed.
/// </summary>
internal sealed class LibraryThread : IDisposable
{
    private readonly Action<string> log;
    private readonly PriorityQueue<Action, (long Due, long Number)> queue = new();
    private readonly Thread thread;
    private long number;
    private bool isWorking = true;
    private bool isClosing;

    /// <param name="log">Called for exceptions on the thread, which continues to run.</param>
    public LibraryThread(Action<string> log)
    {
        this.log = log;
        thread = new(ProcessQueue) { Name = "Platform library", IsBackground = true };
        thread.Start();
    }

    public void Run(Action action, TimeSpan delay = default)
    {
        lock (queue)
        {
            queue.Enqueue(action, (Environment.TickCount64 + (long)delay.TotalMilliseconds, number++));
            Monitor.PulseAll(queue);
        }
    }

    /// <summary>Waits until all due actions are done.</summary>
    /// <returns>Whether there were any due actions.</returns>
    public bool WaitUntilIdle()
    {
        lock (queue)
        {
            var wasBusy = false;
            while (isWorking || MillisecondsUntilNext() <= 0)
            {
                wasBusy = true;
                Monitor.Wait(queue);
            }

            return wasBusy;
        }
    }

    /// <summary>
    /// Ends the thread after all due actions are done, and discards actions that are scheduled for later. If called on
    /// this thread, for example by code that continues after a response, runs the due actions before returning.
    /// </summary>
    public void Dispose()
    {
        lock (queue)
        {
            isClosing = true;
            Monitor.PulseAll(queue);
        }

        if (Thread.CurrentThread == thread)
        {
            ProcessQueue();
        }
        else
        {
            thread.Join();
        }
    }

    private void ProcessQueue()
    {
        while (Next() is { } action)
        {
            try
            {
                action();
            }
            catch (Exception exception)
            {
                log(exception.ToString());
            }
        }
    }

    private Action? Next()
    {
        lock (queue)
        {
            while (MillisecondsUntilNext() is var wait and > 0)
            {
                isWorking = false;
                Monitor.PulseAll(queue);
                if (isClosing)
                {
                    return null;
                }

                Monitor.Wait(queue, wait > int.MaxValue ? Timeout.Infinite : (int)wait);
            }

            isWorking = true;
            return queue.Dequeue();
        }
    }

    private long MillisecondsUntilNext() =>
        queue.TryPeek(out _, out var next) ? next.Due - Environment.TickCount64 : long.MaxValue;
}
