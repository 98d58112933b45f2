namespace Lexora.Engine;

public sealed partial class Animator
{
    private readonly List<(State State, TaskCompletionSource End)> waiting = [];

    /// <summary>Whether the current clip has ended and the tasks waiting for it are completed.</summary>
    private bool isOver;

    /// <summary>Whether the current clip has ended and no transition is pending.</summary>
    public bool IsIdle => isOver && changed.Count == 0;

    /// <summary>
    /// Completes when the clip of the given state ends. If the state isn't playing, waits for the next time that it is
    /// entered. Canceled if the state is left early or the animator is destroyed.
    /// </summary>
    public Task Finished(string name)
    {
        var awaited = stateMachine.Find(name);
        if (awaited == state && IsIdle)
        {
            return Task.CompletedTask;
        }

        var end = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        waiting.Add((awaited, end));
        return Waits.WithCancellation(end, Destruction);
    }

    private void Finish()
    {
        isOver = true;
        foreach (var end in ConsumeWaiters())
        {
            end.TrySetResult();
        }
    }

    // Called before another state is entered. Completes the tasks that wait for the current state if its clip has
    // reached the end, and cancels them otherwise. The clip can be at its end here if its last animation event enters
    // another state.
    private void ExitState()
    {
        if (isOver)
        {
            return;
        }

        if (time >= state.Clip.Length)
        {
            Finish();
            return;
        }

        foreach (var end in ConsumeWaiters())
        {
            end.TrySetCanceled();
        }
    }

    private TaskCompletionSource[] ConsumeWaiters()
    {
        var taken = waiting.Where(wait => wait.State == state).Select(static wait => wait.End).ToArray();
        waiting.RemoveAll(wait => wait.State == state);
        return taken;
    }
}
