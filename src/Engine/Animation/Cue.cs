namespace Lexora.Engine;

/// <summary>A call of a clip at which something else goes on. Who waits for it also goes on when the call doesn't come.</summary>
public sealed class Cue
{
    private Action? waiting;

    public void Raise() => waiting?.Invoke();

    /// <summary>Until the next call, for this many seconds at most, or until the wait is cancelled, which is no error.</summary>
    public async Task Wait(double atMost, CancellationToken token = default)
    {
        using var over = CancellationTokenSource.CreateLinkedTokenSource(token);
        waiting += over.Cancel;
        try
        {
            await Frame.Delay(atMost, Time.Unscaled, over.Token);
        }
        catch (OperationCanceledException) { }
        finally
        {
            waiting -= over.Cancel;
        }
    }
}
