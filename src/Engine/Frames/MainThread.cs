using System.Collections.Concurrent;

namespace Lexora.Engine;

/// <summary>
/// Runs the continuations of awaits, and work posted by other threads, on the thread of the frame loop.
/// </summary>
internal sealed class MainThread : SynchronizationContext
{
    /// <summary>
    /// Maximum number of times per frame that the queue is emptied, because continuations may queue more work. After
    /// that, the remaining work waits for the next frame.
    /// </summary>
    private const int MaxRounds = 100;

    private readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> queue = new();
    private readonly Thread thread = Thread.CurrentThread;

    public event Action? WakeRequested;

    public bool IsCurrent => Thread.CurrentThread == thread;

    public bool HasWork => !queue.IsEmpty;

    public override void Post(SendOrPostCallback work, object? state)
    {
        queue.Enqueue((work, state));
        if (!IsCurrent)
        {
            Wake();
        }
    }

    /// <summary>Makes an idle loop start a frame immediately.</summary>
    public void Wake() => WakeRequested?.Invoke();

    public void Run()
    {
        for (var round = 0; round < MaxRounds && !queue.IsEmpty; round++)
        {
            for (var left = queue.Count; left > 0 && queue.TryDequeue(out var item); left--)
            {
                try
                {
                    item.Work(item.State);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception, "[MainThread] Queued work failed");
                }
            }
        }
    }
}
