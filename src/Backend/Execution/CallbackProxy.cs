namespace Skyloom.Execution;

/// <summary>Waits for the response to a single call, which arrives on a thread of the library.</summary>
internal abstract class CallbackProxy<T> : ClientProxy
{
    private readonly TaskCompletionSource<T> completion = new();

    protected CallbackProxy(string interfaceName)
        : base(interfaceName) => On("onResult", answer => completion.SetResult(Read(answer)));

    public Task<T> Task => completion.Task;

    /// <summary>
    /// Converts the values passed by the library: a result, or four error codes if a method that returns bytes has
    /// failed.
    /// </summary>
    protected abstract T Read(object?[] answer);

    protected static SdkErrorReport ReadReport(object?[] answer) =>
        SdkErrorReport.FromCodes((int)answer[1]!, (int)answer[2]!, (int)answer[3]!, (int)answer[4]!);
}
