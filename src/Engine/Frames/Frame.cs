namespace Lexora.Engine;

/// <summary>
/// Methods that wait for a frame, a time or a condition, or run work on other threads. After an await on the main
/// thread, code continues on the main thread, never inside the call that completed the task, but possibly in the same
/// frame. An await on another thread doesn't switch to the main thread. Use <see cref="Post"/> for that.
/// </summary>
public static class Frame
{
    private static readonly WorkerScheduler Workers = new();
    private static readonly TimeSpan WorkerTimeout = TimeSpan.FromMinutes(1);

    /// <summary>Number of the current frame.</summary>
    public static long Count => Stage.Current?.FrameCount ?? 0;

    public static bool IsMainThread => Stage.Current?.MainThread.IsCurrent ?? true;

    public static Task Next(CancellationToken token = default) => Loop.Waits.ForFrame(token);

    /// <summary>
    /// Completes in the next frame, which starts immediately instead of waiting for the screen to refresh. For
    /// invisible work that is spread over several frames.
    /// </summary>
    public static Task Yield(CancellationToken token = default)
    {
        var next = Next(token);
        Loop.MainThread.Wake();
        return next;
    }

    /// <summary>Completes after the current frame was drawn.</summary>
    public static Task End(CancellationToken token = default) => Loop.EndWaits.ForFrame(token);

    public static Task Delay(double seconds, Time clock = Time.Scaled, CancellationToken token = default) =>
        Loop.Waits.ForTime(seconds, clock, token);

    public static Task Delay(double seconds, CancellationToken token) => Delay(seconds, Time.Scaled, token);

    /// <summary>
    /// Waits for this many seconds of real time, and then until the player is active. Use it for work that can wait
    /// until the player returns, so that an idle game stays idle.
    /// </summary>
    public static async Task DelayUntilPlayerActive(double seconds, CancellationToken token = default)
    {
        await Delay(seconds, Time.Real, token);
        await Loop.Pointer.PlayerActive.WaitAsync(token);
    }

    /// <summary>Completes in the first frame in which the condition is true. It is checked once per frame.</summary>
    public static Task Until(Func<bool> condition, CancellationToken token = default) =>
        Loop.Waits.ForCondition(condition, token);

    /// <summary>
    /// Returns whether the task completed within this many seconds of real time. A timeout doesn't cancel the task.
    /// </summary>
    public static async Task<bool> Within(Task task, double seconds, CancellationToken token = default)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(token);
        await Task.WhenAny(task, Delay(seconds, Time.Real, timeout.Token));
        token.ThrowIfCancellationRequested();
        if (!task.IsCompleted)
        {
            return false;
        }

        timeout.Cancel();
        await task;
        return true;
    }

    /// <summary>Runs work on another thread.</summary>
    public static Task<T> OnWorker<T>(Func<T> work, CancellationToken token = default) =>
        Task.Factory.StartNew(work, token, TaskCreationOptions.DenyChildAttach, Workers);

    public static Task OnWorker(Action work, CancellationToken token = default) =>
        Task.Factory.StartNew(work, token, TaskCreationOptions.DenyChildAttach, Workers);

    /// <summary>Runs asynchronous work, such as network requests, on other threads.</summary>
    public static Task<T> OnWorker<T>(Func<Task<T>> work, CancellationToken token = default) =>
        OnWorker<Task<T>>(work, token).Unwrap();

    public static Task OnWorker(Func<Task> work, CancellationToken token = default) =>
        OnWorker<Task>(work, token).Unwrap();

    /// <summary>
    /// Waits until the worker threads are idle and their results are queued for the main thread. For use with a manual
    /// clock. Work that awaits a network response doesn't count as busy.
    /// </summary>
    /// <returns>Whether the workers were busy.</returns>
    public static bool WaitForWorkers()
    {
        var wereBusy = Workers.IsBusy;
        return SpinWait.SpinUntil(static () => !Workers.IsBusy, WorkerTimeout)
            ? wereBusy
            : throw new TimeoutException("Work on another thread didn't end within a minute.");
    }

    /// <summary>Runs the action on the main thread, later in this frame or in the next one. Thread-safe.</summary>
    public static void Post(Action action) => Loop.MainThread.Post(static state => ((Action)state!)(), action);

    /// <summary>Lets a task run without awaiting it. An exception is logged once; cancellation is ignored.</summary>
    public static async void Forget(this Task task)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException) { }
        catch (Exception exception)
        {
            Log.Exception(exception, "[Frame] A background task failed");
        }
    }

    private static Stage Loop => Stage.Current ?? throw new InvalidOperationException("No stage is running.");
}
