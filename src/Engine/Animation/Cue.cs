namespace Lexora.Engine;

/// <summary>
/// A signal raised by an animation event that other code waits for, with a timeout in case it never comes.
/// </summary>
public sealed class Cue
{
    private Action? waiting;

    public void Raise() => waiting?.Invoke();

    /// <summary>
    /// Waits for the next signal, or until the timeout in seconds has passed. Canceling the wait ends it without an
    /// exception.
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
