namespace Lexora.Engine;

public sealed partial class Animator
{
    private readonly List<(State State, TaskCompletionSource End)> waiting = [];

    /// <summary>Whether the state's clip is through, and whoever waited for that was told.</summary>
    private bool isOver;

    /// <summary>Whether the clip at hand is through and nothing leads on from it.</summary>
    public bool IsIdle => isOver && changed.Count == 0;

    /// <summary>
    /// The end of a state's clip: the running one's, else that of the state's next turn. The wait is cancelled when the
    /// state is left before its end, or the animator destroyed.
    /// </summary>
    public Task Finished(string name)
    {
        var awaited = plan.Find(name);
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

    /// <summary>A state that its own last moment leads away from is through all the same.</summary>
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
