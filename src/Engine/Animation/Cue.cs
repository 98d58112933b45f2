namespace Lexora.Engine;

/// <summary>Lets code wait for an animation event, with a timeout in case the event is never raised.</summary>
public sealed class Cue
{
    private Action? waiting;

    public void Raise() => waiting?.Invoke();

    /// <summary>
    /// Waits until <see cref="Raise"/> is called, or until the timeout in seconds has passed. Canceling the wait ends
    /// it without an exception.
    /// </summary>
    public async Task Wait(double timeout, CancellationToken token = default)
    {
        using var signal = CancellationTokenSource.CreateLinkedTokenSource(token);
        waiting += signal.Cancel;
        try
        {
            await Frame.Delay(timeout, Time.Unscaled, signal.Token);
        }
        catch (OperationCanceledException) { }
        finally
        {
            waiting -= signal.Cancel;
        }
    }
}
