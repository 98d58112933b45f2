namespace Lexora.Engine;

/// <summary>
/// The threads beside the frame loop. Work that waits there goes on there, and is busy but for the wait: from being queued until what
/// it leads to is queued elsewhere.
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
