namespace Lexora.Engine;

/// <summary>Running asynchronous work that can be stopped.</summary>
public sealed class Routine
{
    private readonly CancellationTokenSource stopping;
    private bool hasEnded;

    private Routine(CancellationTokenSource stopping) => this.stopping = stopping;

    /// <summary>
    /// Whether the work is still running. False immediately after <see cref="Stop"/>, although the work itself only
    /// ends in the next frame.
    /// </summary>
    public bool IsRunning => !hasEnded && !stopping.IsCancellationRequested;

    public void Stop()
    {
        if (IsRunning)
        {
            stopping.Cancel();
        }
    }

    /// <summary>Starts the work immediately. It runs up to its first await before this method returns.</summary>
    public static Routine Start(Func<CancellationToken, Task> work, CancellationToken owner = default)
    {
        var routine = new Routine(CancellationTokenSource.CreateLinkedTokenSource(owner));
        routine.RunAsync(work).Forget();
        return routine;
    }

    private async Task RunAsync(Func<CancellationToken, Task> work)
    {
        try
        {
            await work(stopping.Token);
        }
        finally
        {
            hasEnded = true;
            stopping.Dispose();
        }
    }
}
