namespace Lexora.LocalBackend;

/// <summary>The library's own thread. It does what it is given one after another, each when its time has come.</summary>
internal sealed class LibraryThread : IDisposable
{
    private readonly Action<string> log;
    private readonly PriorityQueue<Action, (long Due, long Number)> queue = new();
    private readonly Thread thread;
    private long number;
    private bool isClosing;

    /// <param name="log">Hears of what goes wrong on the thread, which goes on all the same.</param>
    public LibraryThread(Action<string> log)
    {
        this.log = log;
        thread = new(Work) { Name = "Platform library", IsBackground = true };
        thread.Start();
    }

    public void Run(Action action, TimeSpan delay = default)
    {
        lock (queue)
        {
            queue.Enqueue(action, (Environment.TickCount64 + (long)delay.TotalMilliseconds, number++));
            Monitor.Pulse(queue);
        }
    }

    /// <summary>Ends the thread when it has done everything that is due; what was to come later no longer comes.</summary>
    public void Dispose()
    {
        lock (queue)
        {
            isClosing = true;
            Monitor.Pulse(queue);
        }

        if (Thread.CurrentThread != thread)
        {
            thread.Join();
        }
    }

    private void Work()
    {
        while (Next() is { } action)
        {
            try
            {
                action();
            }
            catch (Exception exception)
            {
                log($"{exception.GetType().Name}: {exception.Message}");
            }
        }
    }

    private Action? Next()
    {
        lock (queue)
        {
            while (true)
            {
                var wait = queue.TryPeek(out _, out var next) ? next.Due - Environment.TickCount64 : long.MaxValue;
                if (wait <= 0)
                {
                    return queue.Dequeue();
                }

                if (isClosing)
                {
                    return null;
                }

                Monitor.Wait(queue, wait > int.MaxValue ? Timeout.Infinite : (int)wait);
            }
        }
    }
}
