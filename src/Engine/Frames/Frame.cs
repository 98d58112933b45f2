namespace Lexora.Engine;

/// <summary>
/// The frame loop as the game's code sees it. All awaits of the main thread resume there, in a later frame than the one
/// that began them, and never inside the call that completed them. Other threads can wait here too, but stay what they
/// are: <see cref="Post"/> leads over.
/// </summary>
public static class Frame
{
    private static readonly WorkerScheduler Workers = new();
    private static readonly TimeSpan WorkerTimeout = TimeSpan.FromMinutes(1);

    /// <summary>The number of the running frame.</summary>
    public static long Count => Stage.Current?.FrameCount ?? 0;

    public static bool IsMainThread => Stage.Current?.MainThread.IsCurrent ?? true;

    public static Task Next(CancellationToken token = default) => Loop.Waits.ForFrame(token);

    /// <summary>The next frame, without waiting for the next picture: for work that is spread over frames and changes nothing that is seen.</summary>
    public static Task Yield(CancellationToken token = default)
    {
        var next = Next(token);
        Loop.MainThread.Wake();
        return next;
    }

    /// <summary>After this frame was drawn.</summary>
    public static Task End(CancellationToken token = default) => Loop.EndWaits.ForFrame(token);

    public static Task Delay(double seconds, Time clock = Time.Scaled, CancellationToken token = default) =>
        Loop.Waits.ForTime(seconds, clock, token);

    public static Task Delay(double seconds, CancellationToken token) => Delay(seconds, Time.Scaled, token);

    /// <summary>Waits for so much real time, and on for a player who has gone: what is only for him leaves a resting game at rest.</summary>
    public static async Task DelayUntilPlayerActive(double seconds, CancellationToken token = default)
    {
        await Delay(seconds, Time.Real, token);
        await Loop.Pointer.Player.WaitAsync(token);
    }

    /// <summary>The first frame in which the condition holds when it is looked at, once a frame.</summary>
    public static Task Until(Func<bool> condition, CancellationToken token = default) =>
        Loop.Waits.ForCondition(condition, token);

    /// <summary>Whether the task ended within this much real time. It is not cancelled when it didn't.</summary>
    public static async Task<bool> Within(Task task, double seconds, CancellationToken token = default)
    {
        using var over = CancellationTokenSource.CreateLinkedTokenSource(token);
        await Task.WhenAny(task, Delay(seconds, Time.Real, over.Token));
        token.ThrowIfCancellationRequested();
        if (!task.IsCompleted)
        {
            return false;
        }

        over.Cancel();
        await task;
        return true;
    }

    /// <summary>Does work on another thread; the await comes back to the main thread.</summary>
    public static Task<T> OnWorker<T>(Func<T> work, CancellationToken token = default) =>
        Task.Factory.StartNew(work, token, TaskCreationOptions.DenyChildAttach, Workers);

    public static Task OnWorker(Action work, CancellationToken token = default) =>
        Task.Factory.StartNew(work, token, TaskCreationOptions.DenyChildAttach, Workers);

    /// <summary>Does on other threads what also waits, for a host as a rule.</summary>
    public static Task<T> OnWorker<T>(Func<Task<T>> work, CancellationToken token = default) =>
        OnWorker<Task<T>>(work, token).Unwrap();

    public static Task OnWorker(Func<Task> work, CancellationToken token = default) =>
        OnWorker<Task>(work, token).Unwrap();

    /// <summary>
    /// Waits until the workers have done all that they can do now, and what comes of it is queued for the main thread; for who turns
    /// the clock by hand. They may still wait for a host that takes its time.
    /// </summary>
    /// <returns>Whether they were busy.</returns>
    public static bool WaitForWorkers()
    {
        var wereBusy = Workers.IsBusy;
        return SpinWait.SpinUntil(static () => !Workers.IsBusy, WorkerTimeout)
            ? wereBusy
            : throw new TimeoutException("Work on another thread never ends.");
    }

    /// <summary>Runs the action on the main thread: from any thread, at the start of the next frame.</summary>
    public static void Post(Action action) => Loop.MainThread.Post(static state => ((Action)state!)(), action);

    /// <summary>Lets work run on its own. Its error is logged once, its cancellation is no error.</summary>
    public static async void Forget(this Task task)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException) { }
        catch (Exception exception)
        {
            Log.Exception(exception, "[Frame] Work that nobody waits for failed");
        }
    }

    private static Stage Loop => Stage.Current ?? throw new InvalidOperationException("No stage is running.");
}
