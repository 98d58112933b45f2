namespace Lexora.Engine;

/// <summary>
/// Runs tasks on the thread pool and tracks whether any are busy. Continuations stay on this scheduler. A task isn't
/// busy while it awaits something.
/// </summary>
internal sealed class WorkerScheduler : TaskScheduler
{
    private int busy;

    public bool IsBusy => Volatile.Read(ref busy) > 0;

    protected override void QueueTask(Task task)
    {
        Interlocked.Increment(ref busy);
        ThreadPool.UnsafeQueueUserWorkItem(Execute, task);
    }

    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) =>
        Current == this && TryExecuteTask(task);

    protected override IEnumerable<Task> GetScheduledTasks() => [];

    private void Execute(object? task)
    {
        TryExecuteTask((Task)task!);
        Interlocked.Decrement(ref busy);
    }
}
