namespace Vex.Extensions;

/// <summary>
/// Calls an action after a delay, even if the calling object has been destroyed meanwhile. Stop the returned routine to
/// cancel the call.
/// </summary>
public static class DelayedCallsManager
{
    public static Routine WaitForSeconds(Action? action, float seconds) =>
        WaitFor(token => Frame.Delay(seconds, token), action);

    public static Routine WaitForEndOfFrame(Action? action) => WaitFor(Frame.End, action);

    public static Routine WaitForNextFrame(Action? action) => WaitFor(Frame.Next, action);

    public static Routine WaitUntil(Func<bool> predicate, Action? action) =>
        WaitFor(token => Frame.Until(predicate, token), action);

    private static Routine WaitFor(Func<CancellationToken, Task> wait, Action? action) =>
        CoroutineManager.StartCoroutine(async token =>
        {
            await wait(token);
            token.ThrowIfCancellationRequested();
            action?.Invoke();
        });
}
